import { getStorage } from '@/kit/storage'
import { isIos } from '@/kit/system'

/**
 * The visitor can be located without the app's own question first. An iPhone asks by itself. Apart from what locates,
 * as the home tab asks this before it needs that code.
 */
export const $mayLocate = (): boolean => isIos() || getStorage('getLocation_permission') === 'authorized'
