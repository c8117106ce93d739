import { compose, quote } from '@server/ai/compose'
import { Refusal } from '@server/base/answers'
import { passageOnStem } from '@server/charts/baziClassics'
import { castBazi } from '@server/charts/casting'
import { lunarToSolar } from '@/charts/calendar/lunar'
import { elementOf } from '@/charts/calendar/stemsBranches'
import { toQuery } from '@/core/server/path'

function readBirth(question: string) {
  const [year, month, day] = /出生日期：(\d+)-(\d+)-(\d+)/.exec(question)?.slice(1).map(Number) ?? []
  const [hour, minute] = /出生时间：(\d+):(\d+)/.exec(question)?.slice(1).map(Number) ?? []
  try {
    const date = question.includes('历法：农历') ? lunarToSolar({ year, month, day }) : { year, month, day }
    const birth = {
      ...date,
      hour: hour ?? 12,
      minute: minute ?? 0,
      gender: question.includes('性别：女') ? '女' : '男',
    }
    return { birth, hasHour: hour !== undefined, chart: castBazi(birth) }
  } catch {
    throw new Refusal('这个出生日期排不出盘，请核对历法和日期')
  }
}

/** What the birth form sends is cast, and explained as a matter of study: no fortune is told. */
export function explainBirth(question: string) {
  const { birth, hasHour, chart } = readBirth(question)
  const { nian, yue, ri, shi } = chart.siZhu
  const pillars = [nian, yue, ri, ...(hasHour ? [shi] : [])]
  const elements = pillars.flatMap(({ gan, zhi }) => [elementOf(gan), elementOf(zhi)])
  const counts = [...'木火土金水'].map(
    (element) => `${element}${elements.filter((one) => one === element).length}`,
  )
  const href = `/paipan/bazi/result?${toQuery({ ...birth, ...(!hasHour && { hourAssumed: 'true' }) })}`
  return {
    content: compose(
      `排出来是${pillars.map(({ gan, zhi }) => gan + zhi).join('、')}：日主${ri.gan}${elementOf(ri.gan)}，生在${yue.zhi}月。`,
      !hasHour && '时辰不详，所以只列年、月、日三柱。',
      `农历${chart.lunarDate}，属${chart.shengXiao}。字面上的五行是${counts.join('、')}，藏干未计。`,
      `古人这样说${ri.gan}：${quote(passageOnStem(ri.gan))}`,
      '少哪一行不等于要补哪一行，读盘先看月令。大运和十神在完整的命盘里。',
    ),
    disclaimer: '命理是传统文化的一种说法，不是对个人的预测。',
    recommendation: {
      presentation: 'inline',
      items: [{ type: 'paipan', data: { title: '八字命盘', reason: '四柱、十神与大运', href } }],
    },
  }
}
