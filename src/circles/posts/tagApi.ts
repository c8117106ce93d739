import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getJsonPage } from '@/core/server/requestClient'

export interface TopicTag {
  id: string
  name: string
}

/** An article, a poem or a classic under a topic. */
export interface TaggedContent {
  id: string
  type: string
  title: string
  excerpt?: string
  author?: string
  dynasty?: string
  likeCount?: number
  viewCount?: number
  createdAt?: string
  cover?: string
}

export const tagApi = {
  hot: async (limit = 20): Promise<TopicTag[]> =>
    listIn<TopicTag>(await getJson(path`/tags/hot?limit=${limit}`), 'rows', 'items').flatMap(
      ({ id, name }) => (name ? { id: String(id ?? name), name } : []),
    ),

  posts: async (tag: string, page = 1, pageSize = 20) =>
    getJsonPage<TaggedContent>(path`/tags/${tag}/posts?page=${page}&pageSize=${pageSize}`),
}
