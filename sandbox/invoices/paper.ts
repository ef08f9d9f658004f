import { Drawing } from '../pictures/draw'
import { text } from '../pictures/marks'

/** The files that the operator's staff attach to an invoice. */

export function invoicePicture(lines: string[]): string {
  const d = new Drawing(900, 560)
  d.rect(0, 0, 900, 560, '#fffdf8').rect(30, 110, 840, 400, 'none', { stroke: '#b5613c', 'stroke-width': 3 })
  text(d, '电子发票', 450, 76, 40, '#b5613c')
  lines.forEach((line, row) => text(d, line, 60, 170 + row * 52, 26, '#3b4154', { 'text-anchor': 'start' }))
  return d.toString(1)
}

/** A page with lines of text, in a Chinese font that every PDF viewer has. */
export function invoicePdf(lines: string[]): string {
  const hex = (line: string) =>
    Array.from({ length: line.length }, (_, at) => line.charCodeAt(at).toString(16).padStart(4, '0')).join('')
  const shown = ['电子发票', '', ...lines].map((line) => `<${hex(line)}> Tj T*`).join('\n')
  const content = `BT /F1 16 Tf 28 TL 60 760 Td\n${shown}\nET`
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    '<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UCS2-H /DescendantFonts [6 0 R] >>',
    '<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 2 >> /FontDescriptor 7 0 R >>',
    '<< /Type /FontDescriptor /FontName /STSong-Light /Flags 4 /FontBBox [-25 -254 1000 880] /ItalicAngle 0 /Ascent 880 /Descent -120 /CapHeight 880 /StemV 93 >>',
  ]
  let file = '%PDF-1.4\n'
  const offsets = objects.map((object, index) => {
    const at = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${at}`.padStart(10, '0')
  })
  const rows = offsets.map((offset) => `${offset} 00000 n \n`).join('')
  const end = `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`
  return `${file}xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${rows}${end}`
}
