import { compose } from '@server/ai/compose'
import { findSolarTermsAround } from '@/charts/calendar/solarTerms'
import { solarTermTable } from '@/charts/seasons/terms/solarTermTable'

const aboutNow = /(现在|今天|最近|眼下|这几天).*(节气|时令|吃什么)/

/** What the encyclopedia has on the term that the question names, or on the present one; food when that is asked for. */
export function explainSolarTerm(question: string): string | undefined {
  const present = aboutNow.test(question) && findSolarTermsAround(new Date()).prev.name
  const term =
    solarTermTable.find(({ name }) => question.includes(name)) ??
    solarTermTable.find(({ name }) => name === present)
  if (!term) return undefined
  const { name, dateHint, meaning, sanhou, customs, dietYi, dietJi, foods, poem } = term
  if (/吃|饮食|喝/.test(question))
    return compose(
      `${name}的饮食宜${dietYi}。`,
      `${dietJi}。`,
      `应季的有${foods.join('、')}，买菜时可以带孩子认一认。`,
    )
  return compose(
    `${name === present ? '眼下是' : ''}${name}（${dateHint}）：${meaning}。`,
    `物候：${sanhou.map((pentad, place) => `${'一二三'[place]}候${pentad.name}`).join('，')}。`,
    `习俗：${customs.join('、')}。`,
    `可以念一念${poem.author}的《${poem.title}》：「${poem.lines.join('')}」`,
  )
}
