/** A book as a PDF file, with a page for each text. Its first line is the heading. Every PDF viewer has the font. */
export function book(pages: readonly string[]): Uint8Array<ArrayBuffer> {
  const code = (text: string) => Buffer.from(text, 'utf16le').swap16().toString('hex')
  const line = (text: string, size: number, y: number) => `BT /F ${size} Tf 48 ${y} Td <${code(text)}> Tj ET`
  const font = '/Type /Font /BaseFont /STSong-Light'
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, index) => `${5 + index * 2} 0 R`).join(' ')}] >>`,
    `<< ${font} /Subtype /Type0 /Encoding /UniGB-UCS2-H /DescendantFonts [4 0 R] >>`,
    `<< ${font} /Subtype /CIDFontType0 /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 2 >> >>`,
    ...pages.flatMap((text, index) => {
      const drawn = text.split('\n').map((words, row) => line(words, row ? 16 : 26, 540 - row * 34 - (row && 20)))
      const content = drawn.join('\n')
      return [
        `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 420 620] /Contents ${6 + index * 2} 0 R /Resources << /Font << /F 3 0 R >> >> >>`,
        `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
      ]
    }),
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, index) => {
    const place = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${place}`.padStart(10, '0')
  })
  const table = [`xref\n0 ${objects.length + 1}\n0000000000 65535 f `, ...places.map((place) => `${place} 00000 n `)]
  return new TextEncoder().encode(
    `${file}${table.join('\n')}\ntrailer << /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF`,
  )
}
