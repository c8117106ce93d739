import { customPinyin, pinyin } from 'pinyin-pro'
import phrases from './readings.txt?raw'
import { simplify } from './script'

customPinyin(
  Object.fromEntries(
    phrases
      .trim()
      .split('\n')
      .map((line) => line.split('\t')),
  ),
)

/** With tone marks, for people. */
export const spell = (text: string): string => pinyin(simplify(text))

/** With tone numbers, for the voice. Punctuation stays, since it makes the pauses; other signs go. */
export const spellForVoice = (text: string): string =>
  pinyin(simplify(text), { toneType: 'num', v: true, type: 'array' })
    .filter((sound) => /^[a-z]+\d$|^[，、；：。！？]$/.test(sound))
    .map((sound) =>
      sound
        .replace('0', '5')
        .replace(/[，、；：]/, ',')
        .replace(/[。！？]/, '.'),
    )
    .join(' ')
    .replace(/([jqx])iong/g, '$1i5 yong') // else the voice takes 凶 and 穷 for English
