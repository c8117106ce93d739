export type ElementKey = 'wood' | 'fire' | 'earth' | 'metal' | 'water'

export const elementNames: Record<ElementKey, string> = {
  wood: '木',
  fire: '火',
  earth: '土',
  metal: '金',
  water: '水',
}

export const elementKeys = Object.keys(elementNames) as ElementKey[]

/** Earth for what is no element. */
export const elementKey = (element: string): ElementKey =>
  elementKeys.find((key) => elementNames[key] === element) ?? 'earth'
