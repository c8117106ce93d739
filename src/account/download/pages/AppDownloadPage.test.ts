import { readerId } from '@server/base/people'
import { screen } from '@testing-library/dom'
import { expect, onTestFinished, test, vi } from 'vitest'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

test.each([
  [undefined, /\/download\/$/],
  [readerId, new RegExp(`/download/\\?ref=${readerId}$`)],
])('the link names who passes it on (%s), also where no code can be drawn', async (userId, link) => {
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(null)
  vi.stubGlobal('ClipboardItem', undefined) // the link then arrives as plain text
  onTestFinished(() => void vi.unstubAllGlobals())
  const copy = vi.spyOn(navigator.clipboard, 'writeText')
  if (userId) signIn(userId)
  await visit('/pkg-common/app-download/index')
  await screen.findByText('二维码正在生成，仍可复制链接分享')
  await press('复制推广链接')
  await expect.poll(() => copy.mock.calls).toEqual([[expect.stringMatching(link)]])
})
