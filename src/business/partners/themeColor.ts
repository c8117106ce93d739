import { contrastOf } from '@/ui/contrast'

const [white, ink] = ['#ffffff', '#38312b']

/** A station may have any colour: what can be read on it, white or ink. */
export const textOnTheme = (color: string): string =>
  contrastOf(white, color) >= contrastOf(ink, color) ? white : ink

/** Where the gradient of a station's card ends. */
export function darkenThemeColor(color: string): string {
  const parts = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(color)?.slice(1)
  return parts
    ? `rgb(${parts.map((part) => Math.max(0, Number.parseInt(part, 16) - 30)).join(', ')})`
    : '#A01830'
}
