import { ref } from 'vue'
import { getMerchantProfile } from '@/business/merchant/office/shopApi'
import type { MerchantProduct } from '@/business/merchant/products/product'
import { createProduct, getMerchantProduct, updateProduct } from '@/business/merchant/products/productApi'
import { useUploads } from '@/content/uploads/useUploads'
import { formatPrice } from '@/core/format'
import { goBackOr, useAmendAddress } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { useLeaveSoon } from '@/core/page/useLeaveSoon'
import { usePageContent } from '@/core/page/usePageContent'
import { useRevisedForm } from '@/core/page/useRevisedForm'
import { path } from '@/core/server/path'
import { confirm, toast, toastSuccess } from '@/platform/dialogs'
import { usePageQuery } from '@/platform/pageStack/hooks'
import { readStorage, removeStorage } from '@/platform/storage'
import { storageChangedElsewhere } from '@/platform/storageEvents'
import { createUuid } from '@/platform/uuid'
import {
  type Mark,
  type Objection,
  toProductForm,
  toProductPayload,
  validateForDraft,
  validateForPublish,
} from './productForm'
import { buildSkuMatrix, followSkus, toCells } from './skuMatrix'
import { syncProductSkus } from './syncProductSkus'

export function useProductEditor(showSection: (id: string) => void) {
  const productId = ref(usePageQuery().id ?? '')
  const draftKey = () => `draft:merchant-product:${productId.value || 'new'}`
  const { form, begin, snapshot, markSaved, unsaved } = useRevisedForm(draftKey, toProductForm(), {
    merged: ['stock', 'savedStock', 'multiSku', 'specGroups', 'rows'],
  })
  const marks = ref<Mark[]>([])
  const uploads = useUploads()
  const { busy, run } = useAction()
  const amendAddress = useAmendAddress()
  const leaveSoon = useLeaveSoon()

  // Another tab has made a product of the draft that both share: what is typed here becomes one of its own.
  storageChangedElsewhere.on(() => {
    if (!productId.value && !readStorage(draftKey())) form.requestId = ''
  })

  const readProduct = async () => (productId.value ? getMerchantProduct(productId.value) : undefined)

  function rebuildMatrix() {
    form.rows = buildSkuMatrix(form.specGroups, form.rows)
  }

  /** What nobody has changed here follows the server, which others write to as well; the rest the person decides. */
  async function follow(product?: MerchantProduct): Promise<void> {
    const current = toProductForm(product)
    const decided = begin(current)
    form.rows = buildSkuMatrix(form.specGroups, [...current.rows, ...form.rows])
    if (form.stock && form.stock === form.savedStock) form.stock = current.stock
    form.savedStock = current.stock
    const disputed = followSkus(form.rows, product?.skus ?? [])
    await decided
    if (!disputed.length) return
    const changes = disputed.map(({ row, now }) => `「${row.label}」${formatPrice(now.price)}`)
    const isNewWanted = await confirm({
      title: '规格已在别处更新',
      message: `你也改过的规格，现在是${changes.join('、')}。要用新的，还是保留你的修改？`,
      confirmText: '用新的',
      cancelText: '保留我的',
    })
    for (const { row, now } of disputed) {
      if (isNewWanted) Object.assign(row, { price: now.price, image: now.image })
      row.saved = now
    }
  }

  const content = usePageContent(
    async () => {
      if (!productId.value) await getMerchantProfile() // refuses whoever has no shop before they fill anything in
      const product = await readProduct()
      void follow(product)
      return form
    },
    undefined,
    { needsAccount: true, once: true, keepOnFailure: true },
  )

  /** Tells it, when there is one. */
  function raise(objection?: Objection): boolean {
    marks.value = objection?.marks ?? []
    if (objection?.section) showSection(objection.section)
    if (objection) void toast(objection.message)
    return Boolean(objection)
  }

  /** Resolves false when the form may not be saved as it is. */
  async function saveProduct(asDraft: boolean): Promise<boolean> {
    if (uploads.obstacle) throw new Error(uploads.obstacle)
    rebuildMatrix()
    const validate = (isOnSale: boolean) =>
      asDraft ? validateForDraft(form, isOnSale) : validateForPublish(form)
    if (raise(validate(false))) return false
    // Read anew each time: a failed save or another tab has changed it, and buyers its stock.
    const current = await readProduct()
    if (current) await follow(current)
    if (raise(validate(current?.status === 'ON_SALE'))) return false
    form.requestId ||= createUuid()
    const sent = snapshot()
    const payload = toProductPayload(sent, asDraft)
    if (current) await updateProduct(productId.value, payload)
    else adopt(await createProduct(payload, sent.requestId))
    // Until its SKUs are made again, the device holds the only whole copy of the matrix.
    if (sent.multiSku) markSaved({ ...sent, multiSku: false, specGroups: [], rows: [] })
    await syncProductSkus(productId.value, current?.skus ?? [], sent.multiSku ? sent.rows : [])
    const savedCells = new Map(
      sent.rows.map(({ key, price, stock, image }) => [key, { price, stock, image }]),
    )
    form.savedStock = sent.savedStock = sent.stock
    for (const row of [...sent.rows, ...form.rows]) row.saved = savedCells.get(row.key) ?? toCells()
    markSaved(sent)
    return true
  }

  /** From now on the page, its address and its draft are those of this product. */
  function adopt(id: string) {
    removeStorage(draftKey())
    productId.value = id
    markSaved(toProductForm())
    amendAddress(path`/pkg-merchant/product-edit/index?id=${id}`)
  }

  const saveProductDraft = () =>
    run(async () => (await saveProduct(true)) && void toastSuccess('草稿已保存'), {
      key: 'draft',
      fallback: '保存失败',
    })

  const publishProduct = () =>
    run(
      async () => {
        const done = productId.value ? '已保存' : '已提交审核'
        if (!(await saveProduct(false))) return
        void toastSuccess(done)
        await leaveSoon(() => goBackOr('/pkg-merchant/products/index'), 700)
      },
      { key: 'publish', fallback: '提交失败' },
    )

  return { productId, content, form, unsaved, marks, busy, rebuildMatrix, saveProductDraft, publishProduct }
}
