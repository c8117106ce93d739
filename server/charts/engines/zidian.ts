import { type CharacterEntry, findCharacter } from '@server/charts/characters'
import { fiveElements } from '@/charts/calendar/stemsBranches'
import type { CharacterAnalysis, CharacterFacets, PlazaCharacter } from '@/charts/zidian/characterAnalysis'
import { elementOfCharacter, soundOf } from './naming/characterTraits'
import { isUnfitForNames, type NameCharacter, nameCharacters, quotesWith } from './naming/nameBook'
import { elementOfNumber, readStrokeNumber } from './naming/strokeNumbers'
import { zodiacsOf } from './naming/zodiac'
import { badParameter, type Parameters, readText } from './parameters'

/** One item for each character of the text that the dictionary has. */
export function analyseCharacters(body: Parameters): CharacterAnalysis[] {
  const characters = [...readText(body, 'text')]
  if (characters.length > 8) throw badParameter('一次最多解析八个字')
  const remotes: unknown[] = Array.isArray(body.remotes) ? body.remotes : []
  return characters.flatMap((char) => {
    const entry = findCharacter(char)
    const remote = remotes.find((item) => (item as Parameters | null)?.char === char) as
      | Parameters
      | undefined
    return entry ? [analyseCharacter(entry, readText(remote ?? {}, 'explanation'))] : []
  })
}

function analyseCharacter(entry: CharacterEntry, explanation: string): CharacterAnalysis {
  const { char, strokes } = entry
  const { element, reason } = elementOfCharacter(entry)
  const place = fiveElements.indexOf(element)
  const feeding = fiveElements[(place + 4) % 5]
  return {
    char,
    traditional: entry.traditional,
    pinyins: entry.pinyins,
    radical: entry.kangxiRadical,
    structure: entry.structure,
    strokesKangxi: strokes,
    wuxing: element,
    wuxingShuli: elementOfNumber(strokes),
    wuyin: { yin: soundOf(entry.pinyins[0]).yin },
    shuli: readStrokeNumber(strokes),
    ...judgeForNames(char),
    sancaiAdvice: `此字属${element}，宜与属${feeding}之字相配得其生，或与属${fiveElements[(place + 1) % 5]}之字相配成其流转；与属${fiveElements[(place + 3) % 5]}之字同用须斟酌。`,
    wuxingReason: reason,
    ...zodiacsOf(entry),
    unicode: `U+${char.codePointAt(0)!.toString(16).toUpperCase()}`,
    explanation,
  }
}

function judgeForNames(char: string): Pick<CharacterAnalysis, 'nameLuck' | 'genderFit'> {
  const known = nameCharacters.get(char)
  if (known)
    return {
      nameLuck: {
        level: known.style === 'auspicious' ? '大吉' : '吉',
        comment: `${known.meaning}，宜入名。`,
      },
      genderFit: {
        fit: known.gender === '中' ? '男女皆宜' : `宜${known.gender}`,
        reason:
          known.gender === '中'
            ? '音义平和，不拘男女'
            : `字义偏于${known.gender === '男' ? '刚健端方' : '柔美清雅'}`,
      },
    }
  const isUnfit = isUnfitForNames(char)
  return {
    nameLuck: isUnfit
      ? { level: '慎用', comment: '字义不祥，不宜入名。' }
      : { level: '平', comment: '字义平实，入名须看搭配。' },
    genderFit: isUnfit ? { fit: '不宜', reason: '字义不祥' } : { fit: '男女皆可', reason: '字义中性' },
  }
}

const isUnlucky = ({ strokes }: NameCharacter) => Number(readStrokeNumber(strokes).luck === '凶')

const plaza = [...nameCharacters.values()].sort((one, other) => isUnlucky(one) - isUnlucky(other))

/** How many characters of the plaza have each structure and each radical, the most frequent first. */
export function countFacets(): CharacterFacets {
  const count = (name: 'structure' | 'radical') => {
    const counts = new Map<string, number>()
    for (const character of plaza) counts.set(character[name], (counts.get(character[name]) ?? 0) + 1)
    return [...counts].filter(([value]) => value).sort((one, other) => other[1] - one[1])
  }
  return {
    structures: count('structure').map(([label, total]) => ({ code: label, label, count: total })),
    radicals: count('radical').map(([radical, total]) => ({ radical, count: total })),
  }
}

export function listPlaza(body: Parameters): PlazaCharacter[] {
  const [wuxing, luck, gender, structure, radical] = ['wuxing', 'luck', 'gender', 'structure', 'radical'].map(
    (name) => readText(body, name),
  )
  return plaza
    .filter(
      (character) =>
        (!wuxing || character.element === wuxing) &&
        (!luck || readStrokeNumber(character.strokes).luck === luck) &&
        (!gender || character.gender === gender || character.gender === '中') &&
        (!structure || character.structure === structure) &&
        (!radical || character.radical === radical),
    )
    .map(describePlazaCharacter)
}

function describePlazaCharacter({
  char,
  element,
  pinyins,
  strokes,
  structure,
  radical,
  meaning,
}: NameCharacter) {
  const [poem] = quotesWith(char)
  return {
    char,
    wuxing: element,
    primaryPinyin: pinyins[0],
    strokesKangxi: strokes,
    shuli: { luck: readStrokeNumber(strokes).luck },
    structure,
    radicalModern: radical,
    meaning,
    ...(poem && { poem: { quote: poem.quote } }),
  }
}
