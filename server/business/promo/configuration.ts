import { Refusal, success } from '@server/base/answers'
import { readBody, readOptional, readText, readWords } from '@server/base/readBody'
import { describeOwnStation } from '@server/business/partners/describeOwnStation'
import { needOwnStation } from '@server/business/partners/stations'
import { Hono } from 'hono'
import { isHexColor } from '@/business/promo/stationTheme'
import { readAddress } from './readFields'

export const routes = new Hono()

const templates = [
  {
    id: 'default',
    name: '综合书院',
    desc: '各类内容都有，适合刚起步的分站。',
    preview: { tabs: ['推荐', '课程', '圈子', '商城'], modules: ['course', 'article', 'circle', 'product'] },
  },
  {
    id: 'classroom',
    name: '讲学课堂',
    desc: '课程与直播在前，适合带学生的站长。',
    preview: { tabs: ['课程', '直播', '文章'], modules: ['course', 'live', 'video', 'article'] },
  },
  {
    id: 'studio',
    name: '文房雅集',
    desc: '以笔墨、茶器和时令活动为主，适合有门店的站长。',
    preview: { tabs: ['好物', '活动', '视频'], modules: ['product', 'marketing', 'video'] },
  },
  {
    id: 'changes',
    name: '易学研习',
    desc: '排盘工具居首，配以课程和同好圈子。',
    preview: { tabs: ['排盘', '课程', '圈子'], modules: ['paipan', 'course', 'circle', 'article'] },
  },
]

routes.get('/station/templates/list', (c) => c.json(success(templates)))

routes.put('/station/my', async (c) => {
  const station = needOwnStation(c)
  const sent = { ...station, ...(await readBody(c)) }
  const changes = {
    name: readWords(sent.name, '分站名称', 50),
    intro: readOptional(sent.intro, '分站简介', 200),
    logo: readAddress(sent.logo, 'Logo 地址'),
    themeColor: readText(sent.themeColor),
    templateId: readText(sent.templateId),
  }
  if (!isHexColor(changes.themeColor)) throw new Refusal('主题色格式不正确')
  if (!templates.some(({ id }) => id === changes.templateId)) throw new Refusal('首页模板不存在')
  return c.json(success(describeOwnStation(Object.assign(station, changes))))
})
