export interface Video {
  id: string
  authorId: string
  circleId: string
  title: string
  description: string
  videoUrl: string
  coverUrl: string
  /** Seconds. */
  duration: number
  tags: string[]
  productIds: string[]
  visibility: 'PLATFORM' | 'CIRCLE_ONLY'
  /** A film that its review refuses is left to its author; refused again after a change, it is taken down. */
  status: 'published' | 'selfOnly' | 'removed'
  shares: number
  /** From before this server has begun. */
  oldPlays: number
  oldLikes: number
  createdAt: string
}
