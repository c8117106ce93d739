/** What a like, a comment or a favourite is about. The server leaves `target` out when that is gone. */
export interface Targeted {
  targetType?: string
  targetId?: string
  target?: {
    id: string
    type?: string
    title?: string
    cover?: string
    author?: { nickname?: string; avatar?: string } | null
  } | null
}

export const goneTitle = '内容已删除'

export const toKindName = (serverType = '') => serverType.toLowerCase().replace(/^post$/, 'circle_post')

/** Reads the server's type as one of `known`; any other counts as an article. */
export const readTypeAmong =
  <Type extends string>(known: Readonly<Record<Type | 'article', unknown>>) =>
  (serverType = ''): Type | 'article' => {
    const type = toKindName(serverType)
    return Object.hasOwn(known, type) ? (type as Type) : 'article'
  }

export const readTarget = <Type>(
  { target, targetType, targetId = '' }: Targeted,
  readType: (type?: string) => Type,
) => ({
  id: target?.id ?? targetId,
  type: readType(target?.type ?? targetType),
  title: target?.title || goneTitle,
})
