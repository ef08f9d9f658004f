import { routeDrop } from '@/utils/routeDrop'
import type { ContentLink } from './records'

export const followLink = (link?: ContentLink) => link && routeDrop(link.type, `id=${link.sourceId}`)
