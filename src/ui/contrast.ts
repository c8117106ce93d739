/** How clearly a text stands out from its ground, both as "#rrggbb": from 1 to 21. Who reads needs 4.5. */
export function contrastOf(text: string, ground: string): number {
  const [lighter, darker] = [text, ground].map(luminanceOf).sort((one, other) => other - one)
  return (lighter + 0.05) / (darker + 0.05)
}

function luminanceOf(colour: string): number {
  const [red, green, blue] = [1, 3, 5].map((start) => {
    const share = Number.parseInt(colour.slice(start, start + 2), 16) / 255
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}
