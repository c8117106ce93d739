import { ref } from 'vue'
import { pickAndUploadImages } from '@/core/server/uploads'
import { toast } from '@/platform/dialogs'
import { tellFormOfUploads } from './useUploads'

const noChoice = ['', '已取消', '未选择图片']

/** For a field that takes one picture at a time, or `count` in one go. A failure is told, and the field stays as it was. */
export function usePictureUpload() {
  const isUploading = ref(false)
  tellFormOfUploads(() => (isUploading.value ? [{ error: '' }] : []))

  async function upload(take: (address: string) => unknown, count = 1): Promise<void> {
    if (isUploading.value) return
    isUploading.value = true
    try {
      await pickAndUploadImages(count, take)
    } catch (error) {
      const { message } = error as Error
      if (!noChoice.includes(message)) void toast(message)
    } finally {
      isUploading.value = false
    }
  }

  return { isUploading, upload }
}
