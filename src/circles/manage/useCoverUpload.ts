import { computed } from 'vue'
import { useAction } from '@/core/page/useAction'
import { uploadImage } from '@/core/server/uploads'
import { withLoadingMask } from '@/platform/dialogs'
import { pickImages, releaseFile, shrinkImage } from '@/platform/pickers'

/** Picks a circle's cover and sends it. The former one stays until the new one has arrived. */
export function useCoverUpload(
  take: (address: string) => void,
  { fallback = '上传失败', masked = false } = {},
) {
  const { busy, run } = useAction()

  async function pickCover() {
    if (busy.value) return
    const [picture] = await pickImages()
    if (!picture) return
    const send = async () => take(await uploadImage(await shrinkImage(picture.file)))
    await run(() => (masked ? withLoadingMask(send(), '上传中') : send()), { fallback })
    releaseFile(picture)
  }

  return { isUploading: computed(() => Boolean(busy.value)), pickCover }
}
