import { expect, test, vi } from 'vitest'
import { UploadRequest } from '@/testing/UploadRequest'
import { uploadFile } from './http'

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
