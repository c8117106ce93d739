import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { pickAndUploadImage, uploadImage, uploadVideo } from '@/core/server/uploads'
import { toast } from '@/platform/dialogs'
import { type LocalVideo, pickVideo, releaseFile } from '@/platform/pickers'

const longestSeconds = 60
const mostMegabytes = 200
const unreadable = '无法读取这个视频，请换一个 MP4 文件'

export type FilmChoice = ReturnType<typeof useFilmChoice>

/** Why a file cannot be published; empty when it can. */
export function findFault({
  width,
  duration,
  size,
}: Pick<LocalVideo, 'width' | 'duration' | 'size'>): string {
  if (!width || !Number.isFinite(duration)) return unreadable
  if (Math.round(duration) > longestSeconds) return `视频最长 ${longestSeconds} 秒，请剪短后再选`
  return size > mostMegabytes * 2 ** 20 ? `视频不能超过 ${mostMegabytes} MB` : ''
}

function release(video?: LocalVideo): void {
  if (video) for (const path of [video.path, video.thumbnailPath]) releaseFile({ path })
}

/** The film of the form and its cover: a file of this device, or what the server has already. */
export function useFilmChoice() {
  const picked = shallowRef<LocalVideo>()
  const stored = reactive({ videoUrl: '', coverUrl: '', duration: 0 })
  /** Of the picked film: when only the publishing fails, it need not be sent again. */
  let uploadedUrl = ''
  const error = ref('')
  const isCoverUploading = ref(false)
  const duration = computed(() => Math.round(picked.value?.duration ?? stored.duration))
  onScopeDispose(() => release(picked.value))

  /** A file that will not do leaves the former choice as it is. */
  async function pick(): Promise<void> {
    const video = await pickVideo().catch(() => {
      error.value = unreadable
    })
    if (!video) return
    error.value = findFault(video)
    if (error.value) return release(video)
    release(picked.value)
    picked.value = video
    uploadedUrl = ''
    stored.coverUrl = ''
  }

  async function changeCover(): Promise<void> {
    if (isCoverUploading.value) return
    isCoverUploading.value = true
    const video = picked.value
    try {
      const url = await pickAndUploadImage()
      if (video === picked.value) stored.coverUrl = url
    } catch (failure) {
      const { message } = failure as Error
      if (message && message !== '已取消') void toast(message)
    }
    isCoverUploading.value = false
  }

  /** A film can do without its cover. */
  async function upload(onProgress: (percent: number) => void) {
    const video = picked.value
    if (video) uploadedUrl ||= await uploadVideo(video.file, onProgress)
    const videoUrl = uploadedUrl || stored.videoUrl
    const coverUrl =
      stored.coverUrl || (video?.thumbnailPath && (await uploadImage(video.thumbnailPath).catch(() => '')))
    return { videoUrl, coverUrl: coverUrl || undefined, duration: duration.value || undefined }
  }

  return reactive({
    stored,
    error,
    duration,
    isCoverUploading,
    isChosen: computed(() => Boolean(picked.value || stored.videoUrl)),
    preview: computed(() => stored.coverUrl || picked.value?.thumbnailPath),
    pick,
    changeCover,
    upload,
  })
}
