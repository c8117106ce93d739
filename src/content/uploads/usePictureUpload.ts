import { ref } from 'vue'
import { pickAndUploadImage } from '@/core/server/uploads'
import { toast } from '@/platform/dialogs'
import { tellFormOfUploads } from './useUploads'

const noChoice = ['', '已取消', '未选择图片']

/** For a field that takes one picture at a time. A failure is told, and the field stays as it was. */
export function usePictureUpload() {
  const isUploading = ref(false)
  tellFormOfUploads(() => (isUploading.value ? [{ error: '' }] : []))

  async function upload(take: (address: string) => unknown): Promise<void> {
    if (isUploading.value) return
    isUploading.value = true
    try {
      take(await pickAndUploadImage())
    } catch (error) {
      const { message } = error as Error
      if (!noChoice.includes(message)) void toast(message)
    } finally {
      isUploading.value = false
    }
  }

  return { isUploading, upload }
}
