import { compose } from '@server/ai/compose'
import { buildConstitutionAdvice, namesFood } from '@/charts/seasons/health/constitutionAdvice'
import { type BodyConstitution, constitutionTable, healthTip } from '@/charts/seasons/health/constitutions'
import { termClimateFactors } from '@/charts/seasons/terms/climateFactors'
import type { SolarTermInfo } from '@/charts/seasons/terms/solarTermInfo'
import { solarTermTable } from '@/charts/seasons/terms/solarTermTable'
import { firstHelp } from '@/content/chat/firstHelp'
import { type FoodNote, foodNotes } from './foodNotes'
import { dailyTopic, dietTopic, type HealthTopic, healthTopics } from './healthTopics'

/** On this page, more words than elsewhere belong to a doctor. */
const forDoctors =
  /药|剂量|治疗|治好|怎么治|病|癌|炎症|发烧|发热|感冒|咳|疼|痛|腹泻|血压|血糖|怀孕|孕妇|哺乳|手术|膏方|人参|阿胶/
const inGeneral = /养生|调养|调理|保养|注意/

/** Speaks of food, sleep, exercise and mood, and of nothing else. A term or constitution in the question holds over the page's. */
export function answerHealthQuestion(question: string, shown: SolarTermInfo, constitution: string): string {
  if (forDoctors.test(question.replaceAll('山药', ''))) return compose(firstHelp.illness, healthTip)

  const term = solarTermTable.find(({ name }) => question.includes(name)) ?? shown
  const body =
    constitutionTable.find(({ name }) => question.includes(name.slice(0, 2))) ??
    constitutionTable.find(({ name }) => name === constitution)
  const foods = foodNotes.filter(({ names }) => names.some((name) => question.includes(name)))
  const topics = findTopics(question, foods.length > 0)
  if (!foods.length && !topics.length)
    return `这个问题我手边没有可靠的资料，不敢乱说。你可以问我${term.name}吃什么、某样食物合不合适、怎么睡、怎么运动，或者怎样调节心情。`

  const personal = [...new Set(topics.flatMap(({ personal }) => (body && personal?.(body)) ?? []))]
  return compose(
    ...foods.map((food) => judgeFood(food, term, body)),
    ...topics.map(({ answer }) => answer(term)),
    personal.length > 0 && `就${body?.name}而言，${personal.join('；')}。`,
    body && buildConstitutionAdvice(term, body).caution,
    healthTip,
  )
}

function findTopics(question: string, namesAFood: boolean): HealthTopic[] {
  const topics = [...healthTopics, ...(namesAFood ? [] : [dietTopic])].filter(({ asks }) =>
    asks.test(question),
  )
  return topics.length || namesAFood || !inGeneral.test(question) ? topics : [dailyTopic, dietTopic]
}

/** A constitution weighs more than the weather. */
function judgeFood(
  { names, nature, advice }: FoodNote,
  term: SolarTermInfo,
  body?: BodyConstitution,
): string {
  const isAmong = (foods: string[] = []) => names.some((name) => namesFood(foods, name))
  const against = ({ 温: '热', 凉: '寒', 平: undefined } as const)[nature]
  const opening = `${names[0]}性${nature}，`
  if (isAmong(body?.avoidFoods)) return `${opening}是${body?.name}该少碰的，${term.name}也不例外。`
  if (isAmong(body?.favorFoods)) return `${opening}正合${body?.name}：${advice}。`
  if (against && body?.sensitive.includes(against))
    return `${opening}${body.name}怕${against}，只宜少量：${advice}。`
  if (isAmong(term.foods)) return `${opening}正是${term.name}的应季之物：${advice}。`
  if (against && termClimateFactors[term.name].includes(against))
    return `${opening}${term.name}天气偏${against}，不宜多：${advice}。`
  return `${opening}${term.name}适量无妨：${advice}。`
}
