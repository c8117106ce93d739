// The server keeps all that a buyer says in one text, and appends the addresses of the pictures to it.

export const longestReason = 500
export const mostEvidence = 5
export const evidenceMarker = '\n[凭证图片] '

export const isWebAddress = (text: string) => /^https?:\/\/\S+$/i.test(text)

export const joinReason = (parts: (string | undefined)[]) =>
  parts.filter(Boolean).join('；').slice(0, longestReason)

/** What does not look like the server's block of pictures stays a part of the reason. */
export function splitEvidenceImages(text: string | null = ''): { reason: string; images: string[] } {
  const whole = text ?? ''
  const at = whole.lastIndexOf(evidenceMarker)
  const images = whole
    .slice(at + evidenceMarker.length)
    .trim()
    .split(/\s+/)
  const isBlock = at >= 0 && images.length <= mostEvidence && images.every(isWebAddress)
  return isBlock ? { reason: whole.slice(0, at), images } : { reason: whole, images: [] }
}

/** Some old reasons were stored in a wrong encoding. What is mostly rubbish is not shown at all. */
export function cleanGarbledText(text = ''): string {
  const kept = [...text].filter((char) => char >= ' ' && char !== '\x7f' && char !== '\ufffd').join('')
  const readable = kept.match(/[\u4e00-\u9fff\u3000-\u303f\uff00-\uffef -~]/g)?.length ?? 0
  const suspect = [...kept].filter((char) => char >= '\u0100' && char <= '\u036f').length
  const isDamaged = suspect > 0 || text.includes('\ufffd')
  return isDamaged && (readable < 2 || readable / (readable + suspect) < 0.6) ? '' : kept.trim()
}
