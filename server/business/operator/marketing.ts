import { compose, quote } from '@server/ai/compose'
import { Refusal, success } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readWords } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { needOwnStation } from '@server/business/partners/stations'
import { isActive } from '@server/business/partners/term'
import { findQuotation } from '@server/classics/quotations'
import { Hono } from 'hono'
import { path } from '@/core/server/path'
import { type Angle, findTermTopic, standingTopics, type Topic } from './topics'

export const routes = new Hono()

const monthlyLimit = 30

const generations = keep((): { userId: string; month: string; topicId: string }[] => [])
addPersonalData('learning', 'marketingCopies', ownRecords(generations))

routes.get('/ai/marketing/today-topics', async (c) => {
  needOwnStation(c)
  const date = toBeijingDate()
  const day = Date.parse(date) / 86_400_000
  const standing = [0, 1].map((place) => standingTopics[(day * 2 + place) % standingTopics.length])
  const topics = [await findTermTopic(), ...standing].map(({ id, source, title, desc }) => ({
    id,
    source,
    title,
    desc,
  }))
  return c.json(success({ date, topics }))
})

interface Material extends Angle, Pick<Topic, 'title' | 'tag'> {
  /** The words with the place where they stand. */
  quoted: string
  stationName: string
}

const forms: Record<string, (material: Material) => string> = {
  moments: ({ hook, quoted, meaning, deed, stationName }) =>
    compose(hook, quoted, meaning + deed, `想找人一起读，来「${stationName}」坐坐：`),

  'video-script': ({ hook, quoted, meaning, deed, stationName }) =>
    compose(
      `【开场 · 3 秒，正对镜头】${hook}`,
      `【原文 · 10 秒，书页特写，逐字出字幕】${quoted}`,
      `【讲解 · 15 秒，回到人像】${meaning}`,
      `【行动 · 8 秒，拍你自己照做】${deed}`,
      `【结尾 · 4 秒】我在「${stationName}」，下回接着读。`,
    ),

  xiaohongshu: ({ title, tag, hook, quoted, meaning, deed, stationName }) =>
    compose(
      `${title}｜${hook}`,
      `📖 原文\n${quoted}`,
      `💡 怎么理解\n${meaning}`,
      `✍️ 今天就能做\n${deed}`,
      `#${tag} #国学 #每日一句`,
      `更多共读在「${stationName}」：`,
    ),
}

for (const [name, write] of Object.entries(forms))
  routes.post(`/ai/marketing/${name}`, async (c) => {
    const station = needOwnStation(c)
    if (!isActive(station)) throw new Refusal('分站不在服务期内，暂不能生成推广内容', 403, 403)
    const title = readWords((await readBody(c)).topic, '选题', 50)
    const topic = [await findTermTopic(), ...standingTopics].find((one) => one.title === title)
    if (!topic) throw new Refusal('这个选题已经过时，请刷新后再选')

    const [{ userId, code }, month] = [station, toBeijingDate().slice(0, 7)]
    const used = generations.records.filter((one) => one.userId === userId && one.month === month)
    if (used.length >= monthlyLimit)
      throw new Refusal(`本月 ${monthlyLimit} 次生成额度已用完，下月恢复`, 403, 403)
    generations.records.push({ userId, month, topicId: topic.id })

    const angle =
      topic.angles[used.filter(({ topicId }) => topicId === topic.id).length % topic.angles.length]
    const found = topic.source === 'JIEQI' ? undefined : await findQuotation(angle.words, angle.source)
    const quoted = quote({ text: angle.words, source: found?.source ?? angle.source })
    const link = new URL(c.req.url).origin + path`/h5/s/${code}`
    const content = compose(write({ ...topic, ...angle, quoted, stationName: station.name }), link)
    return c.json(success({ content, monthlyUsed: used.length + 1, monthlyLimit }))
  })
