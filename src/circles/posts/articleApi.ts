import { toAmount } from '@/core/format'
import { listIn } from '@/core/server/listIn'
import { path, toQuery } from '@/core/server/path'
import { deleteJson, getJson, getRecord, postJson, putJson } from '@/core/server/requestClient'
import { fetchProduct } from '@/shop/products/fetchProduct'
import {
  type ArticleProduct,
  type ArticleWriteBody,
  type LibraryProduct,
  type ServerArticle,
  toArticleDetail,
} from './article'

type ServerProduct = Partial<{
  id: string | number
  productId: string | number
  title: string
  name: string
  images: string[]
  image: string
  cover: string
  price: number | string
  effectivePrice: number | string
  originalPrice: number | string
}>

function normalizeListPage(answer: unknown): { items: ServerArticle[]; total: number } {
  const items = listIn<ServerArticle>(answer, 'rows', 'items', 'list')
  return { items, total: Object(answer).total ?? items.length }
}

async function enrichProduct(product: ArticleProduct): Promise<ArticleProduct> {
  const told = await fetchProduct<ServerProduct>(product.id)
  return {
    id: product.id,
    name: told.title || product.name,
    cover: told.images?.[0] || told.cover || product.cover,
    price: toAmount(told.effectivePrice ?? told.price),
    originalPrice: toAmount(told.originalPrice),
  }
}

export const articleApi = {
  async list({
    page,
    pageSize,
    circleId,
    tag,
  }: {
    page?: number
    pageSize?: number
    circleId?: string
    tag?: string
  }) {
    const query = toQuery({ page, pageSize, circleId, tag })
    return normalizeListPage(await getJson(`/articles${query && `?${query}`}`))
  },

  detail: async (id: string) => toArticleDetail(await getRecord<ServerArticle>(path`/articles/${id}`)),

  create: (circleId: string, body: ArticleWriteBody) =>
    postJson<ServerArticle | null>(path`/articles/circles/${circleId}`, body),

  /** A draft stays in the circle that it is first saved in. */
  saveDraft: (body: ArticleWriteBody & { circleId: string }) =>
    postJson<ServerArticle | null>('/articles/drafts', body),

  getDrafts: async (page = 1, pageSize = 20) =>
    normalizeListPage(await getJson(path`/articles/drafts?page=${page}&pageSize=${pageSize}`)),

  updateDraft: (id: string, body: ArticleWriteBody) =>
    putJson<ServerArticle | null>(path`/articles/drafts/${id}`, body),

  deleteDraft: (id: string) => deleteJson(path`/articles/drafts/${id}`),

  /** The article keeps the id of its draft. */
  publishDraft: (id: string) => postJson(path`/articles/drafts/${id}/publish`, {}),

  addRecommend: (
    articleId: string,
    targetId: string,
    { title, cover, sortOrder }: { title?: string; cover?: string; sortOrder?: number },
  ) =>
    postJson(path`/articles/${articleId}/recommends`, {
      recommendType: 'PRODUCT',
      targetId,
      title: title || undefined,
      cover: cover || undefined,
      sortOrder,
    }),

  /** Never rejects: a product that the shop does not tell of stays as it is. */
  enrichProducts: (products: ArticleProduct[]) =>
    Promise.all(products.map((product) => enrichProduct(product).catch(() => product))),

  getProductLibrary: async (): Promise<LibraryProduct[]> =>
    listIn<ServerProduct>(await getJson('/videos/products'), 'items', 'data')
      .map((raw) => ({
        id: String(raw.productId ?? raw.id ?? ''),
        name: raw.title ?? raw.name ?? '',
        cover: raw.images?.[0] || raw.image || raw.cover || '',
        price: toAmount(raw.price),
      }))
      .filter(({ id }) => id),
}
