/** In hexadecimal, so that nothing that a person has typed is read as an instruction. */
function show(run: string, size: number): string {
  const [font, digits] = run[0] <= '~' ? ['Latin', 2] : ['Song', 4]
  const codes = run.split('').map((unit) => unit.charCodeAt(0).toString(16).padStart(digits, '0'))
  return `/${font} ${size} Tf <${codes.join('')}> Tj`
}

/** Not every reader's Chinese font has figures and letters: they are set in a font of their own. */
export function writePdfText(text: string, x: number, y: number, size: number, colour: string): string {
  const runs = text.match(/[ -~]+|[\u0080-\uffff]+/g) ?? []
  return `BT ${colour} rg ${x} ${y} Td ${runs.map((run) => show(run, size)).join(' ')} ET`
}

/** One page, set in fonts that readers of PDF bring along. */
export function bindPdf(drawing: string, width: number, height: number): string {
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${width} ${height}] /Contents 4 0 R /Resources << /Font << /Song 5 0 R /Latin 8 0 R >> >> >>`,
    `<< /Length ${drawing.length} >>\nstream\n${drawing}\nendstream`,
    '<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UCS2-H /DescendantFonts [6 0 R] >>',
    '<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /FontDescriptor 7 0 R /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 2 >> >>',
    '<< /Type /FontDescriptor /FontName /STSong-Light /Flags 6 /FontBBox [-25 -254 1000 880] /ItalicAngle 0 /Ascent 880 /Descent -120 /CapHeight 880 /StemV 93 >>',
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ]
  let file = '%PDF-1.4\n'
  let places = '0000000000 65535 f \n'
  for (const [index, object] of objects.entries()) {
    places += `${String(file.length).padStart(10, '0')} 00000 n \n`
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
  }
  const count = objects.length + 1
  return `${file}xref\n0 ${count}\n${places}trailer\n<< /Size ${count} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`
}
