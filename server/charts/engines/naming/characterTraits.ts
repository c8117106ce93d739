import type { CharacterEntry } from '@server/charts/characters'

/** The radicals of the Kangxi dictionary that show an element. */
const radicalElements = Object.entries({
  木: '木艸竹禾米糸麻韭麥黍片爿青耒巾衣',
  火: '火日赤心馬鳥飛見目',
  土: '土山石田阜邑里玉瓦羊牛黃穴宀',
  金: '金刀戈斤貝白矛矢辛酉',
  水: '水冫雨魚黑舟巛子月鼠',
})

/** 五音 by the place in the mouth where the initial is made, and the element of each. */
const sounds = [
  { yin: '羽', place: '唇', element: '水', initials: /^(b|p|m|f)/ },
  { yin: '徵', place: '舌', element: '火', initials: /^(d|t|n|l)/ },
  { yin: '角', place: '牙', element: '木', initials: /^(g|k)/ },
  { yin: '商', place: '齿', element: '金', initials: /^(zh|ch|sh|z|c|s|j|q|x|r)/ },
  { yin: '宫', place: '喉', element: '土', initials: /^/ },
]

/** "fú" without its tone: "fu" */
export const withoutTone = (pinyin: string) =>
  pinyin.normalize('NFD').replace(/[\u0300\u0301\u0304\u030c]/g, '')

/** 1 to 4; 0 for the light tone. */
export function toneOf(pinyin: string): number {
  const mark = /[\u0304\u0301\u030c\u0300]/.exec(pinyin.normalize('NFD'))?.[0]
  return mark ? '\u0304\u0301\u030c\u0300'.indexOf(mark) + 1 : 0
}

export const soundOf = (pinyin: string) => sounds.find(({ initials }) => initials.test(withoutTone(pinyin)))!

/** By the radical where it shows an element, by the sound where it does not: schools of name study differ here. */
export function elementOfCharacter({ char, pinyins, kangxiRadical }: CharacterEntry) {
  const shown = radicalElements.find(([, radicals]) => radicals.includes(kangxiRadical))
  if (shown)
    return {
      element: shown[0],
      reason: `「${char}」从「${kangxiRadical}」部，取${shown[0]}之象，五行属${shown[0]}。`,
    }
  const { place, yin, element } = soundOf(pinyins[0])
  return {
    element,
    reason: `「${char}」的部首不显五行，依读音论：${place}音为${yin}，五行属${element}。`,
  }
}
