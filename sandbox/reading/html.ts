import { picture } from '../server/addresses'

/** Builds HTML like the operator's editor: paragraphs, headings after "# ", and pictures such as "view/1-tea.jpg". */
export const html = (...parts: string[]) =>
  parts
    .map((part) => {
      if (part.startsWith('<')) return part
      if (part.startsWith('# ')) return `<h3>${part.slice(2)}</h3>`
      return /^\w+\/[\w-]+\.jpg$/.test(part) ? `<p><img src="${picture(part)}"></p>` : `<p>${part}</p>`
    })
    .join('')

export const voice = (name: string, file: string) =>
  `<audio controls data-name="${name}" src="${picture(`sound/${file}`)}"></audio>`

export const film = (file: string, cover: string) =>
  `<video controls src="${picture(`film/${file}`)}" poster="${picture(cover)}"></video>`
