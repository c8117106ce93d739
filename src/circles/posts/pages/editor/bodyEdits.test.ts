import { expect, test } from 'vitest'
import { findFileFault } from './attachmentRules'
import { insertImageMarkers, removeImageMarker } from './bodyEdits'

test.each([
  ['', [1, 2], undefined, '[图1]\n[图2]', 9],
  ['前文后文', [3], 2, '前文\n[图3]\n后文', 8],
  ['前文\n\n后文', [1], 3, '前文\n[图1]\n后文', 7],
  ['短', [1], 99, '短\n[图1]', 6],
])('pictures get lines of their own in %j', (before, numbers, at, text, cursor) => {
  expect(insertImageMarkers(before, numbers, at)).toEqual({ text, cursor })
})

test('a removed picture leaves no marker, and the later ones move up', () => {
  expect(removeImageMarker('[图1]\n\n[图2]\n\n[图10]文[图3][图2]', 2)).toBe('[图1]\n\n[图9]文[图2]')
})

test.each([
  ['讲义.PDF', 52_428_800, undefined],
  ['讲义.pdf', 52_428_801, '文件超过 50MB：讲义.pdf'],
  ['讲义.pdf.exe', 1, '不支持的文件类型：讲义.pdf.exe'],
])('the file %s of %i bytes', (name, size, fault) => {
  expect(findFileFault({ name, size })).toBe(fault)
})
