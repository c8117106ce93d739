import { listCatalogue } from '@server/catalogue/catalogue'
import { findHits, findPlaces, type Hit } from './hits'

/** Two lines of a phone, which begin at the clause in which the keyword stands. */
function cutAround(text: string, keyword: string): string {
  const place = text.indexOf(keyword)
  if (place < 24) return text.slice(0, 80)
  const before = /[^，。；！？]{0,12}$/u.exec(text.slice(0, place))?.[0] ?? ''
  return `…${before}${text.slice(place, place + 68)}`
}

/** Shows why it was found, unless title, author or a tag already say so. */
function describeContent(
  { id, type, title, subtitle = '', cover, foundIn, heat, payload }: Hit,
  keyword: string,
) {
  const excerpt = cutAround(foundIn !== title && foundIn.length > 10 ? foundIn : subtitle, keyword)
  if (type === 'video') return { list: 'videos', id, title, coverUrl: cover, viewCount: payload?.viewCount }
  const viewCount = Math.round(heat)
  if (type === 'article') return { list: 'articles', id, title, excerpt, cover, viewCount }
  return { list: 'contents', id, type: 'POEM', title, excerpt, viewCount, ...payload }
}

/** A few paragraphs of the library, each a piece to read. A single character stands in too many. */
async function describeLines(keyword: string) {
  const lines = keyword.length > 1 ? await findPlaces(keyword) : []
  const books = listCatalogue('classic')
  const firstOfChapters = lines.filter(
    (line) => lines.find(({ chapterId }) => chapterId === line.chapterId) === line,
  )
  return firstOfChapters.slice(0, 10).map(({ id, bookId, source, text }) => {
    const { payload, heat = 0 } = books.find((book) => book.id === bookId) ?? {}
    const excerpt = cutAround(text, keyword)
    return {
      list: 'contents',
      id,
      type: 'CLASSIC',
      title: source,
      excerpt,
      viewCount: Math.round(heat),
      ...payload,
    }
  })
}

/** By the tabs of the results page. Each record names the list of the answer in which it stands. */
export async function findResults(keyword: string): Promise<Record<string, { list: string }[]>> {
  const hits = await findHits(keyword)
  const of = (...types: string[]) => hits.filter(({ type }) => types.includes(type))
  const contents = of('article', 'video', 'poem').map((hit) => describeContent(hit, keyword))
  const lines = await describeLines(keyword)
  return {
    // Who types a whole phrase looks for the place where it stands.
    content: keyword.length > 4 ? [...lines, ...contents] : [...contents, ...lines],
    course: of('course').map(({ id, title, cover, subtitle, payload, metric }) => ({
      list: 'courses',
      id,
      title,
      cover,
      intro: subtitle,
      price: payload?.price,
      studentCount: metric?.value,
    })),
    product: of('product').map(({ id, title, cover, payload }) => ({
      list: 'products',
      id,
      title,
      images: [cover],
      price: payload?.price,
      salesCount: payload?.salesCount,
    })),
    circle: of('circle').map(({ id, title, cover, subtitle, payload }) => ({
      list: 'circles',
      id,
      name: title,
      cover,
      intro: subtitle,
      memberCount: payload?.memberCount,
    })),
    classic: of('classic').map(({ id, title, payload }) => ({ list: 'classics', id, title, ...payload })),
    user: of('user').map(({ id, title, cover }) => ({ list: 'users', id, nickname: title, avatar: cover })),
  }
}
