import { decodeHtmlEntities } from '@/ui/richText/articleText'

export interface CaptionTemplate {
  tone: string
  label: string
  build(title: string): string
}

export const posterCaptionTemplates: CaptionTemplate[] = [
  { tone: 'elegant', label: '雅致', build: (title) => `观「${title}」有感，与君共参玄机，静待有缘人。` },
  { tone: 'sincere', label: '诚挚', build: (title) => `偶得「${title}」，受益良多，愿与同好之人一同精进。` },
  {
    tone: 'inspiring',
    label: '启发',
    build: (title) => `天地之道，藏于细微。一篇「${title}」，或可点亮心中所惑。`,
  },
]

export const posterShareTitles = new Map(
  Object.entries({
    invite: '邀请好友',
    circle: '分享圈子',
    post: '分享动态',
    article: '分享文章',
    video: '分享视频',
    live: '分享直播',
    product: '分享商品',
    course: '分享课程',
    classic: '分享古籍',
  }),
)

/** One plain line of a text that may hold markup. */
export function makeExcerpt(text?: string | null, longest = 54): string {
  const plain = decodeHtmlEntities((text ?? '').replace(/<[^>]*>/g, ''))
    .replace(/\s+/g, ' ')
    .trim()
  if (plain.length <= longest) return plain
  return `${plain.slice(0, longest).replace(/[\ud800-\udbff]$/, '')}…` // never half a character
}
