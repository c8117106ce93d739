import type { HepanPersonChart, HepanQuote, HepanResult } from '@/charts/hepan/hepanResult'
import type { Draft } from './draft'

const tell = (findings: HepanQuote[]) => findings.map(({ text }) => text.replace(/。?$/, '。')).join('')

const introduce = ({ name, zodiac, pillars }: HepanPersonChart, unnamed: string) =>
  `${name || unnamed}属${zodiac}，四柱为${pillars.map(({ gan, zhi }) => gan + zhi).join('、')}。`

export function draftHepan(result: HepanResult): Draft {
  const { personA, personB, totalScore, totalBrief, aspects, highlights, risks, advice } = result
  const [root, temper, daily, balance, future] = aspects.map(
    ({ label, score, judgment }) => `${judgment}「${label}」一项得 ${score} 分。`,
  )
  return {
    overview: [
      introduce(personA, '前一位') + introduce(personB, '后一位'),
      `两盘合看得 ${totalScore} 分：${totalBrief}。`,
      `先说相得之处。${tell(highlights)}`,
    ],
    wuxing: [balance, advice.at(-1)],
    rizhu: [`日干是两人各自的本性。${temper}`, daily],
    shensha: [
      `旧法合婚，神煞多从年命起，所以先看生肖与纳音。${root}`,
      '这一层只作旁参，分量在日柱与五行之后。',
    ],
    conflict: [tell(risks), future],
    advice: [...advice.slice(0, -1), '盘上写的是两人的起点，日子仍是一天天过出来的。'],
  }
}
