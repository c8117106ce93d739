/** Where the gradient of a station's card ends. */
export function darkenThemeColor(color: string): string {
  const parts = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(color)?.slice(1)
  return parts
    ? `rgb(${parts.map((part) => Math.max(0, Number.parseInt(part, 16) - 30)).join(', ')})`
    : '#A01830'
}
