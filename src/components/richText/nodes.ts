import { h } from 'vue'
import type { VNodeArrayChildren } from 'vue'
import { $noImgUrl } from '@/utils/globalMethods/pictures'
import RichAudio from './RichAudio.vue'

type Attributes = Record<string, string>

/**
 * Renders cleaned elements with Vue, so that a growing text, such as a reply in a chat, keeps the pictures and sounds
 * that it already has.
 */
export function drawNodes(parent: ParentNode): VNodeArrayChildren {
  return Array.from(parent.childNodes, (node) => {
    if (!(node instanceof Element)) return node.textContent
    const tag = node.localName
    const attributes: Attributes = Object.fromEntries(Array.from(node.attributes, ({ name, value }) => [name, value]))
    if (tag === 'img') return h('img', pictureAttributes(attributes))
    if (tag === 'audio') return h(RichAudio, audioProps(node, attributes))
    if (tag === 'video') Object.assign(attributes, { controls: '', playsinline: '', preload: 'metadata' })
    return h(tag, attributes, drawNodes(node))
  })
}

/** `loading` comes before `src`: the browser must know that a picture is lazy before it gets the URL. */
function pictureAttributes({ style = '', src, ...rest }: Attributes): Attributes {
  const width = /(?:^|[;\s])width:\s*([\d.]+)px/.exec(style)?.[1] ?? rest.width
  const height = /(?:^|[;\s])height:\s*([\d.]+)px/.exec(style)?.[1] ?? rest.height
  // Until the picture has loaded, its space has the proportions that the editor has set, or those of most photos.
  const shape = Number(width) && Number(height) ? `${width} / ${height}` : '3 / 2'
  return {
    class: 'picture',
    loading: 'lazy',
    decoding: 'async',
    style: `aspect-ratio: auto ${shape};${style}`,
    ...rest,
    src: src || $noImgUrl,
  }
}

function audioProps(audio: Element, attributes: Attributes) {
  return {
    id: attributes.id,
    name: attributes['data-name'],
    src: attributes.src ?? audio.querySelector('source')?.getAttribute('src') ?? '',
    loop: 'loop' in attributes,
    // An audio with `autoplay` is background sound, and is only shown if it also has `controls`.
    controls: 'controls' in attributes || !('autoplay' in attributes),
  }
}
