export interface ThingKind {
  label: string
  icon: string
  /** Of its tag and its sign. */
  tone?: string
  /** The key of coverArt that draws it when it has no picture. */
  art?: string
  /** Opens with `?id=`. Some things have no page of their own. */
  page?: string
}

const kinds = {
  article: { label: '文章', icon: 'file-text', tone: 'gold', page: '/pkg-circle/articles/detail' },
  course: { label: '课程', icon: 'book-open', tone: '水', art: 'course', page: '/pkg-course/detail/index' },
  video: { label: '视频', icon: 'video', tone: '火', art: 'video', page: '/pkg-video/detail/index' },
  product: {
    label: '商品',
    icon: 'shopping-bag',
    tone: '金',
    art: 'product',
    page: '/pkg-mall/product/detail',
  },
  live: { label: '直播', icon: 'radio', tone: '火', art: 'live', page: '/pkg-live/watch/index' },
  replay: { label: '回放', icon: 'play', tone: '火', art: 'live', page: '/pkg-live/replay-detail/index' },
  circle: { label: '圈子', icon: 'users', tone: '木', art: 'circle', page: '/pkg-circle/circles/detail' },
  circle_post: { label: '帖子', icon: 'users', tone: '木', art: 'circle', page: '/pkg-circle/circles/post' },
  classic: {
    label: '古籍',
    icon: 'book-marked',
    tone: '土',
    art: 'classic',
    page: '/pkg-classics/detail/index',
  },
  question: { label: '问题', icon: 'help-circle' },
  answer: { label: '回答', icon: 'message-square' },
  comment: { label: '评论', icon: 'message-square' },
} satisfies Record<string, ThingKind>

export type KindName = keyof typeof kinds

/** What each kind of thing is called in one's own lists, how it looks and where it opens. */
export const thingKinds: Record<KindName, ThingKind> = kinds

/** What can be liked, commented on and kept alike. */
export const commonKinds = ['article', 'course', 'video', 'product', 'circle_post'] as const

/** The kinds that one list knows. */
export const pickKinds = <Name extends KindName>(...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, thingKinds[name]])) as Record<Name, ThingKind>
