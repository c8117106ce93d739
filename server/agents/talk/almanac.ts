import { compose } from '@server/ai/compose'
import { beijingNow } from '@server/base/beijingTime'
import { describeLunarDate } from '@/charts/almanac/almanacDay'
import { lunarDayAt } from '@/charts/calendar/lunar'
import { addDays } from '@/charts/calendar/wallClock'

const days = ['今[天日]', '明[天日]', '后[天日]'].map((words) => new RegExp(words))

/** What people ask about, and what the almanac calls it. */
const matters: [words: RegExp, names: string[]][] = [
  [/出行|出门|旅行|旅游|远行/, ['出行']],
  [/搬家|入宅|乔迁|搬新/, ['入宅', '移徙']],
  [/结婚|领证|嫁娶|婚礼/, ['嫁娶']],
  [/开业|开张|开市/, ['开市']],
  [/理发|剪头|剪发/, ['理发']],
  [/装修|动土|修造/, ['动土', '修造']],
  [/签约|签合同|签字/, ['立券', '交易']],
]

/** What the almanac has on today, tomorrow or the day after. */
export function explainDay(question: string): string | undefined {
  const [, names = []] = matters.find(([words]) => words.test(question)) ?? []
  const ahead = days.findIndex((words) => words.test(question))
  if (ahead < 0 || !(names.length || /黄历|老黄历|宜忌|吉日|好日子/.test(question))) return undefined

  const day = lunarDayAt(addDays(beijingNow(), ahead))
  const [yi, ji] = [day.yi, day.ji].map((column) => names.filter((name) => column.includes(name)))
  const verdict = [yi.length && `宜${yi.join('、')}`, ji.length && `忌${ji.join('、')}`].filter(Boolean)
  return compose(
    names.length > 0 &&
      (verdict.length
        ? `照黄历，${'今明后'[ahead]}天${verdict.join('，')}。`
        : `${'今明后'[ahead]}天的黄历没有提到${names.join('和')}，算平常日子。`),
    `这一天是农历${describeLunarDate(day)}，宜${day.yi.slice(0, 6).join('、')}；忌${day.ji.slice(0, 6).join('、')}。`,
    '这是古人择日的习俗，不是预报。真要拿主意，先看天气、路况和自己的安排。',
  )
}
