import type { Order } from '@server/orders/order'
import { formatDate, formatYuan } from '@/core/format'
import { formatShortOrderNo } from '@/orders/order'

const [width, height] = [595, 340]
const [red, ink] = ['0.62 0.2 0.16', '0.17 0.17 0.17']

/** In hexadecimal, so that nothing that a person has typed is read as an instruction. */
function show(run: string, size: number): string {
  const [font, digits] = run[0] <= '~' ? ['Latin', 2] : ['Song', 4]
  const codes = run.split('').map((unit) => unit.charCodeAt(0).toString(16).padStart(digits, '0'))
  return `/${font} ${size} Tf <${codes.join('')}> Tj`
}

/** Not every reader's Chinese font has figures and letters: they are set in a font of their own. */
function write(text: string, x: number, y: number, size: number, colour: string): string {
  const runs = text.match(/[ -~]+|[\u0080-\uffff]+/g) ?? []
  return `BT ${colour} rg ${x} ${y} Td ${runs.map((run) => show(run, size)).join(' ')} ET`
}

/** One page, set in fonts that readers of PDF bring along. */
function bind(drawing: string): string {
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

/** An invoice as a PDF, all of it ASCII. It says that it is a specimen. */
export function writeInvoiceFile(
  { title, taxNo, issuedAt }: { title: string; taxNo?: string; issuedAt: string },
  order: Order,
): string {
  const rows = [
    ['开票日期', formatDate(issuedAt)],
    ['购买方', title],
    ['纳税人识别号', taxNo ?? '—'],
    ['项目名称', order.title],
    ['数量', String(order.quantity)],
    ['价税合计', `￥${formatYuan(order.payAmount)}`],
    ['订单号', formatShortOrderNo(order.id)],
  ]
  const drawRow = ([label, value]: string[], index: number) => {
    const y = 240 - index * 30
    const size = Math.min(12, Math.floor(400 / value.length))
    return [`40 ${y - 10} 515 30 re S`, write(label, 52, y, 11, red), write(value, 148, y, size, ink)]
  }
  return bind(
    [
      `${red} RG 0.6 w`,
      write('电子发票（普通发票）', 198, 290, 20, red),
      ...rows.flatMap(drawRow),
      write('销售方：墨灯国学　　样张，不作报销凭证', 40, 28, 9, red),
    ].join('\n'),
  )
}
