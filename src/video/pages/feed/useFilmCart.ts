import { computed, reactive, ref } from 'vue'
import { roundToCents } from '@/core/format'
import { navigate } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { useTicket } from '@/core/page/useTicket'
import { toQuery } from '@/core/server/path'
import type { CartItem } from '@/shop/cart/cart'
import { cartApi } from '@/shop/cart/cartApi'
import type { VideoProduct } from '@/video/video'

interface VideoCartLine {
  product: VideoProduct
  quantity: number
}

export type FilmCart = ReturnType<typeof useFilmCart>

/**
 * Makes the shop's cart hold exactly these quantities, and answers the ids of their lines. So doing it again, or after
 * a failure half-way, adds nothing twice, and the checkout shows what the sheet has shown.
 */
async function putInShopCart(lines: VideoCartLine[]): Promise<string[]> {
  const findItem = (items: CartItem[], { id }: VideoProduct) =>
    items.find(({ productId, skuId }) => productId === id && !skuId)
  let cart = await cartApi.getCart()
  for (const { product, quantity } of lines) {
    const item = findItem(cart.items, product)
    if (!item) cart = await cartApi.addToCart(product.id, quantity)
    else if (item.quantity !== quantity) cart = await cartApi.updateCartItem(item.id, quantity)
  }
  return lines.flatMap(({ product }) => findItem(cart.items, product)?.id ?? [])
}

/** What has been picked while swiping. It lasts as long as the page, and reaches the shop only at the checkout. */
export function useFilmCart() {
  const lines = ref<VideoCartLine[]>([])
  const { busy, run } = useAction()
  const takeTicket = useTicket()
  const sum = (amountOf: (line: VideoCartLine) => number) =>
    lines.value.reduce((total, line) => total + amountOf(line), 0)

  function change(product: VideoProduct, step: 1 | -1): void {
    if (busy.value) return
    const line = lines.value.find((known) => known.product.id === product.id)
    if (line) line.quantity += step
    else lines.value.push({ product, quantity: step })
    lines.value = lines.value.filter(({ quantity }) => quantity > 0)
  }

  /** Resolves whether the checkout has been opened. */
  const checkOut = (videoId: string) =>
    run(
      async () => {
        const isValid = takeTicket()
        const ids = await putInShopCart(lines.value)
        if (!ids.length) throw new Error('商品已失效，无法结算')
        const query = toQuery({ items: ids.join(), sourceContentType: 'VIDEO', sourceContentId: videoId })
        if (isValid()) navigate(`/pkg-shop/checkout/index?${query}`)
      },
      { fallback: '结算失败，请重试' },
    )

  return reactive({
    lines,
    count: computed(() => sum(({ quantity }) => quantity)),
    total: computed(() => roundToCents(sum(({ quantity, product }) => quantity * product.price))),
    isCheckingOut: computed(() => Boolean(busy.value)),
    change,
    checkOut,
  })
}
