/** In bytes, of which a Chinese character takes three. */
export const groupTextLimits = { name: 30, notice: 300 }

export const countBytes = (text: string) => new TextEncoder().encode(text).length
