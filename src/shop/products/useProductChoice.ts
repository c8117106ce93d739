import { computed, ref, type ShallowRef, watch } from 'vue'
import { toast } from '@/platform/dialogs'
import type { Product } from './products'

/**
 * Which SKU of a product is chosen, and how many of it. Each option of the product is one SKU. `before` is what was chosen
 * before a reload.
 */
export function useProductChoice(
  product: Readonly<ShallowRef<Product | undefined>>,
  before: { skuId?: string; quantity?: string } = {},
) {
  const skuId = ref('')
  const quantity = ref(1)

  const hasSpecs = computed(() => Boolean(product.value?.specs.length))
  const sku = computed(() => product.value?.skus.find(({ id }) => id === skuId.value))
  const price = computed(() => sku.value?.price ?? product.value?.price ?? 0)
  const stock = computed(() => sku.value?.stock ?? product.value?.stock ?? 0)
  const most = computed(() => Math.max(1, stock.value))

  /** What can only be had in one way is chosen already. */
  watch(product, (loaded) => {
    const skus = loaded?.skus ?? []
    const wanted = skus.length === 1 ? skus[0] : skus.find(({ id }) => id === before.skuId)
    skuId.value = wanted && wanted.stock > 0 ? wanted.id : ''
    quantity.value = Math.min(most.value, Math.max(1, Math.trunc(Number(before.quantity)) || 1))
  })

  function choose(option: { id: string; stock: number }) {
    if (option.stock <= 0) return void toast('该规格暂时缺货')
    skuId.value = option.id
    quantity.value = Math.min(quantity.value, most.value)
  }

  function step(by: 1 | -1) {
    if (quantity.value + by > most.value) return void toast('已达库存上限')
    quantity.value = Math.max(1, quantity.value + by)
  }

  /** Why it cannot be bought like this; empty when it can. */
  function findRefusal(): string {
    if (hasSpecs.value && !sku.value) return '请先选择规格'
    return stock.value > 0 ? '' : '库存不足'
  }

  return { skuId, quantity, hasSpecs, sku, price, stock, most, choose, step, findRefusal }
}
