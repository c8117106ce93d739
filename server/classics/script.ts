import { Converter } from 'opencc-js/t2cn'

const convert = Converter({ from: 't', to: 'cn' })

/** Words that simplified editions print with the old character: 乾 is not 干, and 於 as a sigh is not 于. */
const keptCharacters = /[乾氾]|於(?=[戲戏穆乎緝缉])|(?<=束.{0,3})脩|(?<=不)穀|穀(?=梁)/g

/**
 * Character by character, so that the text keeps its length and a place in it stays the same place. A character
 * whose simplified form lies outside the basic plane stays: it would be longer, and few fonts have it. The surname
 * 甯 is printed 宁 as well, which the converter does not know.
 */
export function simplify(text: string): string {
  const kept = new Set([...text.matchAll(keptCharacters)].map(({ index }) => index))
  return text.replace(/\p{sc=Han}/gu, (character, index) => {
    const simple = character === '甯' ? '宁' : convert(character)
    return kept.has(index) || simple.length !== character.length ? character : simple
  })
}

export const dropPunctuation = (text: string) => text.replace(/\P{sc=Han}/gu, '')
