import { expect, test, vi } from 'vitest'
import { UploadRequest } from '@/testing/UploadRequest'
import { downloadFile, uploadFile } from './http'

test('an upload may take as long as it moves, and ends a minute after it has stopped', async () => {
  vi.useFakeTimers()
  const abort = vi.fn()
  vi.stubGlobal(
    'XMLHttpRequest',
    class extends UploadRequest {
      abort = abort
      async send() {
        for (const loaded of [1, 2, 3])
          setTimeout(() => this.upload.onprogress?.({ loaded, total: 4 }), loaded * 50_000)
      }
    },
  )
  const settled = vi.fn()
  uploadFile({ url: '/upload/video', file: new Blob(['frames']) }).catch(settled)
  await vi.advanceTimersByTimeAsync(209_000)
  expect(settled).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(settled).toHaveBeenCalledExactlyOnceWith(new Error('uploadFile:fail timeout'))
  expect(abort).toHaveBeenCalledOnce()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

test('so may a download', async () => {
  vi.useFakeTimers()
  const encoder = new TextEncoder()
  const send = vi.spyOn(globalThis, 'fetch').mockImplementation(async (_, { signal } = {}) => {
    const body = new ReadableStream({
      start(stream) {
        signal?.addEventListener('abort', () => stream.error(signal.reason))
        for (const part of [1, 2, 3])
          setTimeout(() => stream.enqueue(encoder.encode(`${part}`)), part * 50_000)
        if (send.mock.calls.length > 1) setTimeout(() => stream.close(), 190_000)
      },
    })
    return new Response(body, { headers: { 'Content-Type': 'image/gif' } })
  })
  const failed = vi.fn()
  downloadFile('/pictures/1').catch(failed)
  await vi.advanceTimersByTimeAsync(209_000)
  expect(failed).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(failed).toHaveBeenCalledOnce()

  const whole = downloadFile('/pictures/1')
  await vi.advanceTimersByTimeAsync(190_000)
  expect([(await whole).type, await (await whole).text()]).toEqual(['image/gif', '123'])
  vi.useRealTimers()
})
