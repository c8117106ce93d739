import type { CharacterEntry } from '@server/charts/characters'
import { zodiacAnimals } from '@/charts/calendar/stemsBranches'

interface ZodiacRadicals {
  yi: string
  ji: Record<string, string>
}

/** Which Kangxi radicals suit a sign, and which do not with the reason. */
const zodiacRadicals: Record<string, ZodiacRadicals> = {
  鼠: {
    yi: '米禾豆宀口玉水艸',
    ji: { 馬: '子午相冲', 羊: '子未相害', 火: '水火相克', 日: '鼠喜夜行，不宜见日' },
  },
  牛: {
    yi: '艸水禾米宀車豆',
    ji: { 羊: '丑未相冲', 馬: '丑午相害', 心: '牛食素，心为肉食', 示: '牛为祭品，不宜近祭祀' },
  },
  虎: {
    yi: '山木玉肉衣巾',
    ji: { 田: '虎落平阳', 口: '虎困于口', 門: '虎困于门', 日: '虎喜山林，不宜曝日', 艸: '虎入草莽失其威' },
  },
  兔: {
    yi: '艸月禾木宀口豆',
    ji: { 酉: '卯酉相冲', 鳥: '卯酉相冲', 金: '金克卯木', 心: '兔食素，心为肉食' },
  },
  龙: { yi: '水雨日月玉', ji: { 犬: '辰戌相冲', 山: '龙不居山', 艸: '龙困浅草', 虫: '龙降为虫' } },
  蛇: {
    yi: '木虫田口宀衣',
    ji: { 豕: '巳亥相冲', 日: '蛇喜阴凉，不宜曝日', 艸: '打草惊蛇', 人: '蛇畏见人' },
  },
  马: { yi: '艸禾木衣糸豆', ji: { 水: '水火相克', 子: '子午相冲', 田: '马下田劳碌', 牛: '丑午相害' } },
  羊: {
    yi: '艸禾木口足豆',
    ji: { 牛: '丑未相冲', 犬: '戌未相刑', 示: '羊为祭品，不宜近祭祀', 心: '羊食素，心为肉食' },
  },
  猴: { yi: '木山口宀人言衣', ji: { 虍: '寅申相冲', 火: '火克申金', 金: '金重则刚折', 豕: '申亥相害' } },
  鸡: {
    yi: '米禾豆虫山木',
    ji: { 犬: '酉戌相害', 月: '卯酉相冲', 心: '鸡食五谷，心为肉食', 金: '金重则相争' },
  },
  狗: { yi: '人宀心馬衣巾', ji: { 酉: '酉戌相害', 辰: '辰戌相冲', 木: '木克戌土', 田: '狗入田多劳' } },
  猪: {
    yi: '豆米艸水金宀',
    ji: { 虫: '巳亥相冲', 糸: '绳索缚身', 示: '猪为祭品，不宜近祭祀', 衣: '披彩待祭' },
  },
}

export const judgeZodiac = ({ kangxiRadical }: CharacterEntry, animal: string) => ({
  suits: zodiacRadicals[animal].yi.includes(kangxiRadical),
  harm: zodiacRadicals[animal].ji[kangxiRadical] as string | undefined,
})

export function zodiacsOf(entry: CharacterEntry) {
  const judged = zodiacAnimals.map((zodiac) => ({ zodiac, ...judgeZodiac(entry, zodiac) }))
  return {
    zodiacYi: judged.filter(({ suits }) => suits).map(({ zodiac }) => zodiac),
    zodiacJi: judged.flatMap(({ zodiac, harm }) => (harm ? [{ zodiac, reason: harm }] : [])),
  }
}
