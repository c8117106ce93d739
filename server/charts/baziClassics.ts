import { addSource, type Passage } from '@server/ai/passages'
import type { ClassicPassage } from '@/charts/bazi/baziApi'

/** 滴天髓, on the ten stems. */
const onStems: Record<string, string> = {
  甲: '甲木参天，脱胎要火。春不容金，秋不容土。火炽乘龙，水宕骑虎。地润天和，植立千古。',
  乙: '乙木虽柔，刲羊解牛。怀丁抱丙，跨凤乘猴。虚湿之地，骑马亦忧。藤萝系甲，可春可秋。',
  丙: '丙火猛烈，欺霜侮雪。能煅庚金，逢辛反怯。土众成慈，水猖显节。虎马犬乡，甲来成灭。',
  丁: '丁火柔中，内性昭融。抱乙而孝，合壬而忠。旺而不烈，衰而不穷。如有嫡母，可秋可冬。',
  戊: '戊土固重，既中且正。静翕动辟，万物司命。水润物生，火燥物病。若在艮坤，怕冲宜静。',
  己: '己土卑湿，中正蓄藏。不愁木盛，不畏水狂。火少火晦，金多金光。若要物旺，宜助宜帮。',
  庚: '庚金带煞，刚健为最。得水而清，得火而锐。土润则生，土干则脆。能赢甲兄，输于乙妹。',
  辛: '辛金软弱，温润而清。畏土之叠，乐水之盈。能扶社稷，能救生灵。热则喜母，寒则喜丁。',
  壬: '壬水通河，能泄金气。刚中之德，周流不滞。通根透癸，冲天奔地。化则有情，从则相济。',
  癸: '癸水至弱，达于天津。得龙而运，功化斯神。不愁火土，不论庚辛。合戊见火，化象斯真。',
}

const onPatterns: Passage = {
  source: '子平真诠',
  text: '八字用神，专求月令，以日干配月令地支，而生克不同，格局分焉。财官印食，此用神之善而顺用之者也；煞伤劫刃，用神之不善而逆用之者也。当顺而顺，当逆而逆，配合得宜，皆为贵格。',
}

const onMonths: Passage = {
  source: '滴天髓',
  text: '月令乃提纲之府，譬之宅也，人元为用事之神，宅之定向也，不可以不卜。',
}

export const passageOnStem = (stem: string): Passage => ({ source: '滴天髓 · 天干', text: onStems[stem] })

addSource('bazi', () => [...Object.keys(onStems).map(passageOnStem), onPatterns, onMonths])

const describe = (id: string, title: string, match: string, { source, text }: Passage): ClassicPassage => ({
  id,
  title,
  source,
  matchedOn: [match],
  content: text,
})

/** What the library has on a chart, the nearest first. */
export const listClassicPassages = (
  dayStem: string,
  monthBranch: string,
  pattern: string,
): ClassicPassage[] =>
  [
    Object.hasOwn(onStems, dayStem) &&
      describe(`stem-${dayStem}`, `论${dayStem}`, `日主${dayStem}`, passageOnStem(dayStem)),
    pattern && describe('use', '论用神', pattern, onPatterns),
    monthBranch && describe('month', '论月令', `${monthBranch}月`, onMonths),
  ].filter((passage) => !!passage)
