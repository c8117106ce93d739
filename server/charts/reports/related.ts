import { listCatalogue, searchCatalogue } from '@server/catalogue/catalogue'
import { buildClassicReaderLink, type RelatedCard, type ReportContent } from '@/charts/reports/chartReport'
import { path } from '@/core/server/path'

/** What the catalogue is searched for, by the report's tool; else for the Book of Changes. */
const keywords: Partial<Record<string, string>> = {
  bazi: '八字',
  ziwei: '紫微',
  qimen: '奇门',
  'qimen-yin': '奇门',
  yangpan: '奇门',
  liuyao: '六爻',
  meihua: '梅花',
  xuankong: '风水',
  bazhai: '风水',
}

const links: Record<string, (id: string) => string> = {
  course: (id) => path`/courses/${id}`,
  article: (id) => path`/articles/${id}`,
  circle: (id) => path`/circles/${id}`,
}

/** The books that the report quotes, then one course, article and circle on its art. */
export function listRelated({ sections, metadata }: ReportContent): RelatedCard[] {
  const references = sections.flatMap((section) => section.references)
  const books = listCatalogue('classic').flatMap(({ id, title }) => {
    const quoted = references.find(({ bookId }) => bookId === id)
    return quoted
      ? [
          {
            type: 'classic',
            id,
            title,
            reason: `本报告引用了其中的「${quoted.chapter}」`,
            target: buildClassicReaderLink(quoted)!,
          },
        ]
      : []
  })
  const keyword = keywords[metadata.paipanType] ?? '易'
  const others = Object.entries(links).flatMap(([type, linkTo]) =>
    searchCatalogue(keyword, [type])
      .slice(0, 1)
      .map(({ id, title, subtitle }) => ({
        type,
        id,
        title,
        reason: subtitle || `也谈${keyword}`,
        target: linkTo(id),
      })),
  )
  return [...books, ...others]
}
