import { getStorage } from '@/kit/storage'
import { isIos } from '@/kit/system'

/**
 * Whether the app may locate the visitor without showing its own dialog first. An iPhone shows one by itself. This is
 * in a file of its own because the home tab needs it before the code that locates.
 */
export const $mayLocate = (): boolean => isIos() || getStorage('getLocation_permission') === 'authorized'
