export const ink = '#2c2c2c'
export const grey = '#8a8a8a'
export const green = '#15803d'
export const red = '#dc2626'
export const amber = '#b45309'
export const blue = '#2563eb'

export const black = (opacity: number) => `rgba(0,0,0,${opacity})`

/** By element or luminary. */
export const wuxingColors: Record<string, string | undefined> = {
  金: amber,
  木: green,
  水: blue,
  火: red,
  土: '#92661a',
  日: red,
  月: blue,
}
