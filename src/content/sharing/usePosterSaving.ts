import { ref } from 'vue'
import { saveToAlbum } from '@/platform/album'
import { drawCanvasWhenReady, exportCanvas } from '@/platform/canvas'
import { alert, toast, toastSuccess } from '@/platform/dialogs'

export interface Poster {
  /** Of the file, without an ending. */
  name: string
  width: number
  height: number
  /** Pixels of the file to one unit of the drawing; 3 unless given. */
  ratio?: number
  draw(pen: CanvasRenderingContext2D): void | Promise<void>
}

/** The poster as a file. */
export const printPoster = async ({ width, height, ratio = 3, draw }: Omit<Poster, 'name'>): Promise<Blob> =>
  exportCanvas(await drawCanvasWhenReady(document.createElement('canvas'), { width, height, ratio }, draw))

function tellAlbumFailure({ message }: Error) {
  if (/auth|deny|授权/.test(message))
    void alert({ title: '提示', message: '需要相册权限才能保存，请在设置中开启' })
  else void toast('保存失败，请重试')
}

/** Draws a poster out of sight and puts it into the album, one at a time. `PosterView` shows one first. */
export function usePosterSaving(done: string, notDrawn = '海报生成失败，请重试', notSaved?: string) {
  const isSaving = ref(false)
  const tellFailure = notSaved ? () => void toast(notSaved) : tellAlbumFailure

  async function save(poster: Poster): Promise<void> {
    if (isSaving.value) return
    isSaving.value = true
    try {
      const picture = await printPoster(poster)
      await saveToAlbum(picture, `${poster.name}.png`).then(() => void toastSuccess(done), tellFailure)
    } catch {
      void toast(notDrawn)
    } finally {
      isSaving.value = false
    }
  }

  return { isSaving, save }
}
