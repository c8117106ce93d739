/** A file on the device. `path` shows it in an image or video until `releaseFile` is called. */
export interface LocalFile {
  file: File
  path: string
  name: string
  size: number
}

export interface LocalVideo extends LocalFile {
  /** In seconds, with fractions. */
  duration: number
  width: number
  height: number
  /** A picture of an early frame; empty when the browser cannot draw it. */
  thumbnailPath: string
}

export function toLocalFile(file: File): LocalFile {
  return { file, path: URL.createObjectURL(file), name: file.name, size: file.size }
}

export const releaseFile = ({ path }: Pick<LocalFile, 'path'>): void => URL.revokeObjectURL(path)

interface FileChoice {
  /** As in the accept attribute of a file field. */
  accept?: string
  count?: number
  from?: 'album' | 'camera'
}

/** Resolves an empty list when the person picks nothing. */
export function pickFiles({ accept = '', count = 1, from = 'album' }: FileChoice = {}): Promise<LocalFile[]> {
  const field = document.createElement('input')
  field.type = 'file'
  field.accept = accept
  field.multiple = count > 1
  field.hidden = true
  if (from === 'camera') field.setAttribute('capture', 'environment')
  document.body.append(field) // some browsers forget a field that is not in the page
  return new Promise<LocalFile[]>((resolve) => {
    field.addEventListener('change', () => resolve([...(field.files ?? [])].slice(0, count).map(toLocalFile)))
    field.addEventListener('cancel', () => resolve([]))
    field.click()
  }).finally(() => field.remove())
}

export const pickImages = (choice: Omit<FileChoice, 'accept'> = {}): Promise<LocalFile[]> =>
  pickFiles({ ...choice, accept: 'image/*' })

/** Resolves undefined when the person picks nothing. */
export async function pickVideo(): Promise<LocalVideo | undefined> {
  const [file] = await pickFiles({ accept: 'video/*' })
  return file && { ...file, ...(await readVideo(file.path)) }
}

export async function readImageSize(path: string): Promise<{ width: number; height: number }> {
  const image = new Image()
  image.src = path
  await image.decode()
  return { width: image.naturalWidth, height: image.naturalHeight }
}

function readVideo(path: string): Promise<Omit<LocalVideo, keyof LocalFile>> {
  const video = document.createElement('video')
  video.muted = true
  video.playsInline = true
  video.src = path
  return new Promise((resolve, reject) => {
    video.addEventListener('error', () => reject(new Error('video:fail')))
    video.addEventListener('loadeddata', () => {
      video.currentTime = Math.min(0.5, video.duration / 2)
    })
    video.addEventListener('seeked', () => {
      const { duration, videoWidth: width, videoHeight: height } = video
      const canvas = document.createElement('canvas')
      canvas.width = width
      canvas.height = height
      canvas.getContext('2d')?.drawImage(video, 0, 0)
      canvas.toBlob(
        (frame) =>
          resolve({ duration, width, height, thumbnailPath: frame ? URL.createObjectURL(frame) : '' }),
        'image/jpeg',
        0.8,
      )
    })
  })
}

/** A smaller copy for the upload; the picture itself when it is small enough or cannot be drawn. */
export async function shrinkImage(picture: File): Promise<File> {
  if (!/^image\/(jpeg|png|webp)$/.test(picture.type)) return picture
  const bitmap = await createImageBitmap(picture).catch(() => null)
  if (!bitmap) return picture
  const scale = Math.min(1, 1920 / Math.max(bitmap.width, bitmap.height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(bitmap.width * scale)
  canvas.height = Math.round(bitmap.height * scale)
  canvas.getContext('2d')?.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
  bitmap.close()
  const { type } = picture
  const smaller = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, 0.85))
  return smaller && smaller.size < picture.size ? new File([smaller], picture.name, { type }) : picture
}
