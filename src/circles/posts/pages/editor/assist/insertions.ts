import {
  type ChartCard,
  type ClassicQuotation,
  pillarLabels,
  pillars,
  type SimilarCase,
} from '@/circles/posts/assistApi'

const asQuotation = (...lines: (string | undefined)[]) =>
  lines.flatMap((line) => (line ? `> ${line}` : [])).join('\n')

export const nameSource = ({ bookTitle, chapterTitle }: ClassicQuotation) =>
  `《${[bookTitle, chapterTitle].filter(Boolean).join('·')}》`

export const writeQuotation = (found: ClassicQuotation) =>
  asQuotation(`「${found.quote}」`, `——${nameSource(found)}`)

export const writeCase = ({ title, excerpt }: SimilarCase) => asQuotation(`【相关案例】《${title}》`, excerpt)

export function writeChartCard({ siZhu, ganZhiText, riZhu, wuXing }: ChartCard): string {
  const gods = pillars.map(
    (key) => `${pillarLabels[key][0]} ${siZhu[key].ganShiShen}/${siZhu[key].zhiShiShen}`,
  )
  return asQuotation(
    `【命盘】四柱：${ganZhiText}`,
    `日主 ${riZhu}（纳音：${siZhu.ri.nayin}）`,
    `十神：${gods.join(' · ')}`,
    `五行：${wuXing.desc}`,
  )
}

/** Any stem goes with any branch here: the server knows which of them are among the sixty. */
export const isStemBranchPair = (value: string): boolean =>
  /^[甲乙丙丁戊己庚辛壬癸][子丑寅卯辰巳午未申酉戌亥]$/.test(value.trim())
