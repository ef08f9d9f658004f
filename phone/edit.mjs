import { readFileSync, writeFileSync } from 'node:fs'

/** Replaces texts in a file of the template. Throws if one is missing, so that a changed template is noticed. */
export function edit(file, replacements) {
  let text = readFileSync(file, 'utf8')
  for (const [from, to] of replacements) {
    if (!text.includes(from))
      throw new Error(`${file} has no ${JSON.stringify(from)}: Capacitor's template has changed`)
    text = text.replace(from, () => to)
  }
  writeFileSync(file, text)
}
