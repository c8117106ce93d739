import { apiBasePath, apiOrigin } from '@/core/config/buildSettings'
import { wait } from '@/core/page/wait'
import { createSessionChangedError, getAccessToken, getAccountRevision } from '@/core/session/session'
import { recoverSession } from '@/core/session/sessionRenewal'
import { beginAppActivity } from '@/core/shell/appActivity'
import { uploadFile } from '@/platform/http'
import { pickImages, shrinkImage } from '@/platform/pickers'
import { getNetworkErrorText, RequestError, toEnvelope } from './apiAnswer'

/** A picked file, or an address on this device that it can be read from. */
type Source = Blob | string

/** These three resolve the address of the stored file. */
export const uploadImage = (file: Source) => upload('/upload/image', file)
export const uploadAttachment = (file: Source) => upload('/upload/file', file)
export const uploadVideo = (file: Source, onProgress?: (percent: number) => void) =>
  upload('/upload/video', file, onProgress)

export async function pickAndUploadImage(): Promise<string> {
  let address = ''
  await pickAndUploadImages(1, (stored) => (address = stored))
  return address
}

/** One after the other, in the order in which they were picked. What is stored when one fails has been taken. */
export async function pickAndUploadImages(count: number, take: (address: string) => unknown): Promise<void> {
  const pictures = await pickImages({ count }).catch(() => [])
  if (!pictures.length) throw new Error('已取消')
  for (const { file } of pictures) {
    // A phone's file manager also lets people choose what is no picture; some name no type at all.
    if (!/^(image\/|$)/.test(file.type)) throw new Error('未选择图片')
    take(await uploadImage(await shrinkImage(file)))
  }
}

/** The connection may need a moment to come back, as when a phone leaves the house. In milliseconds. */
const pauseBeforeResending = 1000

async function upload(
  address: string,
  file: Source,
  onProgress?: (percent: number) => void,
  { isReplay = false, isResent = false } = {},
): Promise<string> {
  const revision = getAccountRevision()
  const assertCurrent = () => {
    if (revision !== getAccountRevision()) throw createSessionChangedError()
  }
  const token = getAccessToken()
  const headers: Record<string, string> = token ? { Authorization: `Bearer ${token}` } : {}
  const endActivity = beginAppActivity('upload')
  let sent = 0
  const noteProgress = (percent: number) => {
    sent = percent
    onProgress?.(percent)
  }
  const url = apiOrigin + apiBasePath + address
  const answer = await uploadFile({ url, file, headers, onProgress: noteProgress })
    .catch((error: Error) => error)
    .finally(endActivity)

  assertCurrent()
  // Once all of it has left, the server may have stored it, and would do so twice.
  if (answer instanceof Error && !isResent && sent < 100) {
    await wait(pauseBeforeResending)
    assertCurrent()
    return upload(address, file, onProgress, { isReplay, isResent: true })
  }
  if (answer instanceof Error)
    throw new RequestError(getNetworkErrorText(answer.message, '上传失败，请检查网络后重试'))
  if (answer.status === 401) {
    await recoverSession(token, isReplay, assertCurrent)
    return upload(address, file, onProgress, { isReplay: true, isResent })
  }
  if (typeof answer.data === 'string') throw new RequestError('上传响应解析失败')
  const { code, data, message } = toEnvelope(answer.data)
  const { url: stored } = Object(data) as { url?: string }
  if (code !== 200 || !stored) throw new RequestError(message || `上传失败(${answer.status})`)
  return stored
}
