import { readTable } from '@server/charts/characters'
import givenTable from '@server/charts/data/givenNames.txt?raw'
import { classicNames, styleKeys } from './nameBook'

/** A given name of one or two characters. */
export interface GivenName {
  name: string
  /** 男, 女 or 中 for either. */
  gender: string
  style: string
  /** Put together around a character that somebody wants, and not chosen by hand. */
  isMadeUp?: boolean
}

/** Chosen by hand, since characters paired by rule seldom make a name. */
export const givenNames: GivenName[] = [
  ...[...classicNames].map(([name, { gender }]) => ({ name, gender, style: 'classic' })),
  ...readTable(givenTable).flatMap(([style, gender, names]) =>
    names.split(' ').map((name) => ({ name, gender, style: styleKeys[style] })),
  ),
]

/** Characters that are a name by themselves, and so mean something good whatever stands beside them. */
const standAlone = new Set(givenNames.map(({ name }) => name).filter((name) => name.length === 1))

/** These names with the character put in at its place; the other one keeps the place in which it sounds well. */
export const namesAround = (names: GivenName[], char: string, place: 0 | 1): GivenName[] =>
  names.flatMap((chosen) => {
    const other = chosen.name[1 - place]
    if (chosen.name.length === 1 || other === char) return []
    if (chosen.name[place] === char) return [chosen]
    return standAlone.has(other)
      ? [{ ...chosen, name: place ? other + char : char + other, isMadeUp: true }]
      : []
  })
