import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { addCatalogueKind, toTarget } from '@server/catalogue/catalogue'
import { needBook } from '@server/classics/books'
import { findExplanation } from '@server/classics/explanations'
import { needParagraph } from '@server/classics/texts'
import { toggleMark } from '@server/content/marks'
import { Hono } from 'hono'
import type { ContentItem } from '@/account/legal/contentApi'

/** Single pieces, which belong to no book or circle. */
export const contents: (ContentItem & { id: string })[] = [
  {
    id: '9501',
    type: 'POEM',
    title: '山居秋暝',
    author: '王维',
    dynasty: '唐',
    excerpt:
      '雨后的秋山，先是月与泉的静，再是竹林与莲叶间的人声。末句反用《招隐士》的语意：春草尽管凋谢，山中自可久留。',
    body: '空山新雨后，天气晚来秋。\n明月松间照，清泉石上流。\n竹喧归浣女，莲动下渔舟。\n随意春芳歇，王孙自可留。',
  },
  {
    id: '9502',
    type: 'POEM',
    title: '送杜少府之任蜀州',
    author: '王勃',
    dynasty: '唐',
    excerpt: '送别诗多写惆怅，这一首却劝朋友不必落泪。少府，是唐人对县尉的称呼。',
    body: '城阙辅三秦，风烟望五津。\n与君离别意，同是宦游人。\n海内存知己，天涯若比邻。\n无为在歧路，儿女共沾巾。',
  },
]

addCatalogueKind('poem', {
  name: '诗词',
  records: () => contents,
  describe: ({ title = '', excerpt, author, dynasty }, place) => ({
    title,
    subtitle: excerpt,
    payload: { author, dynasty },
    heat: 8900 - place * 2300,
  }),
  readText: ({ body = '' }) => body.split('\n'),
})

/** One paragraph of the library as a piece of its own, under what it means. */
async function describeParagraph(id: string): Promise<ContentItem> {
  const paragraph = await needParagraph(id)
  const { author, dynasty } = needBook(paragraph.bookId)
  const excerpt = (await findExplanation(paragraph))?.translation
  return { type: 'CLASSIC', title: paragraph.source, author, dynasty, excerpt, body: paragraph.text }
}

export const routes = new Hono()

routes.get('/contents/:id', async (c) => {
  const id = c.req.param('id')
  const item = /^\d+-\d+-\d+$/.test(id) ? await describeParagraph(id) : contents.find((one) => one.id === id)
  if (!item) throw new Refusal('内容不存在或已下架', 404, 404)
  return c.json(success(item))
})

routes.post('/poetry/:id/collect', (c) =>
  c.json(success({ collected: toggleMark('collect', needUser(c).id, toTarget('poem', c.req.param('id'))) })),
)
