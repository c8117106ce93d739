import { expireAccessTokens, readerId, startSession } from '@server/base/accounts'
import { beforeEach, expect, test, vi } from 'vitest'
import { clearSession, getAccessToken, setSessionTokens } from '@/core/session/session'
import { listAppActivities } from '@/core/shell/appActivity'
import { cutRoad } from '@/testing/cutRoad'
import {
  pickAndUploadImage,
  pickAndUploadImages,
  uploadAttachment,
  uploadImage,
  uploadVideo,
} from './uploads'

const picture = new File(['ink'], '墨.gif', { type: 'image/gif' })
const film = new File(['frames'], '课.mp4', { type: 'video/mp4' })

beforeEach(() => {
  const { accessToken, refreshToken } = startSession(readerId)
  setSessionTokens(accessToken, refreshToken)
})

test('an uploaded file can be loaded from the address that comes back', async () => {
  const stored = await fetch(await uploadImage(picture))
  expect([stored.headers.get('Content-Type'), await stored.text()]).toEqual(['image/gif', 'ink'])
  await expect(uploadImage(film)).rejects.toThrow('文件格式不支持')
})

test.each<[string, File[], string]>([
  ['a picture', [picture], ''],
  ['a film', [film], '未选择图片'],
  ['nothing', [], '已取消'],
])('%s is picked to be a picture', async (_, files, refusal) => {
  const uploading = pickAndUploadImage()
  const field = document.querySelector<HTMLInputElement>('input[type=file]')!
  Object.defineProperty(field, 'files', { value: files })
  field.dispatchEvent(new Event(files.length ? 'change' : 'cancel'))
  if (refusal) await expect(uploading).rejects.toThrow(refusal)
  else expect(await uploading).toContain('/uploads/')
})

test('of several picked at once, those before one that fails are kept', async () => {
  const take = vi.fn()
  const uploading = pickAndUploadImages(9, take)
  const field = document.querySelector<HTMLInputElement>('input[type=file]')!
  expect(field.multiple).toBe(true)
  Object.defineProperty(field, 'files', { value: [picture, picture, film] })
  field.dispatchEvent(new Event('change'))
  await expect(uploading).rejects.toThrow('未选择图片')
  expect(take).toHaveBeenCalledTimes(2)
})

test('an upload goes on with a renewed token, and tells its progress again', async () => {
  const old = getAccessToken()
  expireAccessTokens()
  const progress = vi.fn(() => expect(listAppActivities()).toEqual(['upload']))
  await uploadVideo(film, progress)
  expect(progress.mock.calls).toEqual([[50], [50]])
  expect(getAccessToken()).not.toBe(old)
  expect(listAppActivities()).toEqual([])
})

test('an upload that is cut on its way begins again by itself', async () => {
  cutRoad('POST /upload/video', 'there')
  const progress = vi.fn()
  expect(await uploadVideo(film, progress)).toContain('/uploads/')
  expect(progress.mock.calls).toEqual([[50], [50]])
})

test('an upload that is cut does not begin again for another account', async () => {
  const send = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError())
  const uploading = uploadVideo(film)
  const uploads = () =>
    send.mock.calls.filter(([address]) => String(address).endsWith('/upload/video')).length
  await expect.poll(uploads).toBe(1)
  clearSession()
  await expect(uploading).rejects.toThrow('登录账号已变更，请重新操作')
  expect(uploads()).toBe(1)
})

test.each<[string, () => Promise<Response>, string, number]>([
  ['no connection', () => Promise.reject(new TypeError()), '上传失败，请检查网络后重试', 2],
  ['no JSON', async () => new Response('<html>'), '上传响应解析失败', 1],
  ['no address', async () => new Response('{"code":200,"data":{}}'), '上传失败(200)', 1],
])('%s ends the upload with the text to show', async (_, answer, message, times) => {
  const send = vi.spyOn(globalThis, 'fetch').mockImplementation(answer)
  await expect(uploadAttachment(picture)).rejects.toThrow(message)
  expect(send).toHaveBeenCalledTimes(times)
})

test('an upload of somebody who has signed out meanwhile is not theirs any more', async () => {
  await expect(uploadVideo(film, () => clearSession())).rejects.toThrow('登录账号已变更，请重新操作')
})
