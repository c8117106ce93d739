import { computed, reactive } from 'vue'
import { partnerApi } from '@/business/partners/partnerApi'
import { type PromotionMaterial, promotionApi } from '@/business/promo/promotionApi'
import { useAction } from '@/core/page/useAction'
import { useCopy } from '@/core/page/useCopy'
import { usePageContent } from '@/core/page/usePageContent'
import { toast, toastSuccess, withLoadingMask } from '@/platform/dialogs'
import { keepPicture } from './keepPicture'

/** A use that cannot be reported is not worth a word. */
const reportUse = (material: PromotionMaterial) =>
  promotionApi.useStationMaterial(material.id).then(
    () => material.usageCount++,
    () => {},
  )

export function useMaterials() {
  async function loadStationMaterials() {
    const [materials, station] = await Promise.all([
      promotionApi.getMyStationMaterials(),
      partnerApi.getStationConfig().catch(() => undefined),
    ])
    return { materials: reactive(materials), station }
  }
  const content = usePageContent(loadStationMaterials, undefined, { needsAccount: true })

  const ofType = (wanted: string) => content.value?.materials.filter(({ type }) => type === wanted) ?? []
  const qrCode = computed(() => ofType('qrcode').find(({ imageUrl }) => imageUrl))
  const { busy: busyId, run } = useAction()
  const { copied, copy } = useCopy(2000, '复制失败')

  async function savePicture(material: PromotionMaterial) {
    await withLoadingMask(keepPicture(material), '保存中…')
    void toastSuccess('已保存到相册')
  }

  const saveMaterialPoster = (poster: PromotionMaterial) =>
    run(() => savePicture(poster).then(() => reportUse(poster)), { key: poster.id })

  const copyMaterialText = (text: PromotionMaterial) =>
    run(
      async () => {
        if (!(await copy(text.content))) return
        void toast('已复制')
        await reportUse(text)
      },
      { key: text.id },
    )

  const saveStationQrImage = () =>
    qrCode.value
      ? savePicture(qrCode.value).catch(({ message }: Error) => toast(message))
      : toast('二维码图片生成中')

  return {
    content,
    ofType,
    qrCode,
    busyId,
    copied,
    saveMaterialPoster,
    copyMaterialText,
    saveStationQrImage,
  }
}
