import { computed, ref } from 'vue'
import { classicsApi } from '@/classics/classicsApi'
import { shelfLink } from '@/classics/links'
import type { ClassicBook } from '@/classics/records/book'
import { navigate } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { getPurchaseAccessToken } from '@/core/purchaseIdentity/identities'
import { askToSignIn } from '@/core/session/signIn'
import { confirm, toast, toastSuccess } from '@/platform/dialogs'

/** A book with what it is to this person. The two come together, so one book never wears another's marks. */
export interface OpenBook extends ClassicBook {
  isFavourite: boolean
  resumeChapterId: string
}

async function fetchBook(id: string, known?: OpenBook): Promise<OpenBook | null> {
  const { book } = await classicsApi.detail(id)
  if (!book || !getPurchaseAccessToken()) return book && { ...book, isFavourite: false, resumeChapterId: '' }

  const [place, status] = await Promise.allSettled([
    classicsApi.getProgress(id, true),
    classicsApi.favoriteStatus(id),
  ])
  const hasPlace = place.status === 'fulfilled'
  return {
    ...book,
    isInBookshelf: hasPlace ? Boolean(place.value) : book.isInBookshelf,
    resumeChapterId: (hasPlace ? place.value?.chapterId : known?.resumeChapterId) ?? '',
    isFavourite: Boolean(status.status === 'fulfilled' ? status.value?.favorited : known?.isFavourite),
  }
}

export function useBook(firstId: string) {
  const id = ref(firstId)
  const book = computed((): OpenBook | undefined => content.value ?? undefined)
  const content = usePageContent(() => fetchBook(id.value, book.value), undefined, {
    id: firstId,
    keepOnFailure: true,
    filters: () => id.value,
  })
  const favouriting = useAction()
  const shelving = useAction()

  function amend(bookId: string, change: Partial<OpenBook>) {
    if (book.value?.id === bookId) content.value = { ...book.value, ...change }
  }

  function toggleFavourite({ id, isFavourite }: OpenBook) {
    if (!getPurchaseAccessToken()) return askToSignIn('登录后即可收藏古籍')
    const send = async () => {
      await (isFavourite ? classicsApi.removeFavorite(id) : classicsApi.addFavorite(id))
      amend(id, { isFavourite: !isFavourite })
      void (isFavourite ? toast('已取消收藏') : toastSuccess('已收藏'))
    }
    return favouriting.run(send, { fallback: '操作失败' })
  }

  /** A book is on the shelf by having a place. One that it has got elsewhere meanwhile is not written over. */
  async function shelve({ id, isInBookshelf, chapters }: OpenBook) {
    if (!getPurchaseAccessToken()) return askToSignIn('登录后即可加入书架、同步阅读进度')
    if (isInBookshelf) return navigate(shelfLink)
    const first = chapters?.[0]
    if (!first) return toast('本书暂无章节')
    const send = async () => (await classicsApi.getProgress(id)) || classicsApi.saveProgress(id, first.id, 1)
    if (!(await shelving.run(send, { fallback: '操作失败' }))) return
    amend(id, { isInBookshelf: true })
    const wantsShelf = await confirm({
      title: '已加入书架',
      message: '可在「我的书房」查看已收藏的古籍，再次点按此处即可前往。',
      confirmText: '去书房',
      cancelText: '继续浏览',
    })
    if (wantsShelf) navigate(shelfLink)
  }

  return { id, content, book, toggleFavourite, shelve }
}
