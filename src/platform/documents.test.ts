import { expect, test, vi } from 'vitest'
import { openDocument } from './documents'

test.each([
  ['application/pdf', 'application/pdf'],
  ['image/png', 'image/png'],
  ['video/mp4;codecs=avc1', 'video/mp4'],
  ['text/plain;charset=gbk', 'text/plain;charset=gbk'],
  ['text/markdown', 'text/plain;charset=utf-8'],
  ['TEXT/HTML ;x', 'text/plain;charset=utf-8'],
  ['text/xsl', 'text/plain;charset=utf-8'],
  ['text/plain;charset=gbk,text/html', 'text/plain;charset=gbk'],
  ['image/svg+xml', 'saved'],
  ['video/any+xml', 'saved'],
  ['image/png,text/html', 'saved'],
  ['application/xhtml+xml', 'saved'],
  ['multipart/related', 'saved'],
  ['', 'saved'],
])('a file of the type "%s" ends up as %s, and never as a page of the app', (type, expected) => {
  const lend = vi.spyOn(URL, 'createObjectURL')
  const open = vi.spyOn(window, 'open').mockReturnValue(window)
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  openDocument(new Blob(['<script>'], { type }), '讲义.pdf')
  const shown = (lend.mock.calls[0][0] as Blob).type
  expect(
    open.mock.calls.length
      ? shown
      : (save.mock.contexts as HTMLAnchorElement[]).map(({ download }) => download),
  ).toEqual(expected === 'saved' ? ['讲义.pdf'] : expected)
})
