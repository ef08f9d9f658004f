import { Image } from '@tiptap/extension-image'
import { TextAlign } from '@tiptap/extension-text-align'
import { TextStyleKit } from '@tiptap/extension-text-style'
import { StarterKit } from '@tiptap/starter-kit'

/** Editors write the width of a picture into its style or beside it. Where notes are read, the style counts. */
const Picture = Image.extend({
  addAttributes() {
    return {
      ...this.parent?.(),
      width: {
        default: null,
        parseHTML: (image) => image.style.width || image.getAttribute('width'),
        renderHTML: ({ width }) => ({ width, style: /^\d.*(%|px)$/.test(width) ? `width: ${width}` : null }),
      },
    }
  },
}).configure({ inline: true })

/** All that notes may hold. The editor drops whatever it has no extension for. */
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
