export const ink = '#2c2c2c'
export const grey = '#8a8a8a'
/* The elements' colours of the other charts, as a canvas knows no tokens */
export const green = '#3a7350'
export const red = '#bd4019'
export const amber = '#876608'
export const blue = '#2c5f8a'

export const black = (opacity: number) => `rgba(0,0,0,${opacity})`

/** By element or luminary. */
export const wuxingColors: Record<string, string | undefined> = {
  金: amber,
  木: green,
  水: blue,
  火: red,
  土: '#8a5a36',
  日: red,
  月: blue,
}
