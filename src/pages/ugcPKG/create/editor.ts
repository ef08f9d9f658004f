import { Image } from '@tiptap/extension-image'
import { TextAlign } from '@tiptap/extension-text-align'
import { TextStyleKit } from '@tiptap/extension-text-style'
import { StarterKit } from '@tiptap/starter-kit'

/**
 * The files on this phone of the pictures that the visitor has inserted, by URL. The editor shows them, so that visitors
 * don't download what they have just sent.
 */
export const insertedFiles = new Map<string, string>()

/** The URL of a picture that the editor shows. */
function urlOf(shown: string | null): string | null {
  for (const [url, path] of insertedFiles) if (path === shown) return url
  return shown
}

/**
 * Editors write the width of a picture into its style or its attribute. The pages that show notes only use the style.
 */
const Picture = Image.extend({
  addAttributes() {
    return {
      ...this.parent?.(),
      // If Android's keyboard joins two paragraphs, the browser copies their pictures, and the editor reads the copies.
      src: { default: null, parseHTML: (image) => urlOf(image.getAttribute('src')) },
      width: {
        default: null,
        parseHTML: (image) => image.style.width || image.getAttribute('width'),
        renderHTML: ({ width }) => ({ width, style: /^\d.*(%|px)$/.test(width) ? `width: ${width}` : null }),
      },
    }
  },
  addNodeView() {
    return ({ HTMLAttributes }) => {
      const dom = document.createElement('img')
      const attributes = { ...HTMLAttributes, src: insertedFiles.get(HTMLAttributes.src) ?? HTMLAttributes.src }
      for (const [name, value] of Object.entries(attributes)) if (value != null) dom.setAttribute(name, `${value}`)
      return { dom }
    }
  },
}).configure({ inline: true })

/** Everything that notes may contain. The editor drops elements for which it has no extension. */
export const extensions = [
  StarterKit.configure({
    // Off, as it would change a text that the visitor hasn't touched.
    trailingNode: false,
    link: { openOnClick: false, autolink: false, linkOnPaste: false, HTMLAttributes: { target: null, rel: null } },
  }),
  TextStyleKit,
  TextAlign.configure({ types: ['heading', 'paragraph'] }),
  Picture,
]
