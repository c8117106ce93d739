import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

const largestStep = 56
const rawSize = /(?<![\w-])font(?:-size)?: (?:\d00 )?([\d.]+)(r?px)/g
const rawColour =
  /(?<!<template[^>]*|[\w&])#(?:[\da-f]{3}|[\da-f]{6}|[\da-f]{8})(?![\w-])|\b(?:rgb|hsl)a?\([\d\s,./%]+\)/gi

/** Sizes and colours that a component sets by itself. A hero is larger than every step; a drawing says that it is one. */
function findOwnValues(source: string): string[] {
  if (source.includes('/* A drawing:')) return []
  const sizes = [...source.matchAll(rawSize)].filter(
    ([, size, unit]) => Number(size) * (unit === 'px' ? 2 : 1) <= largestStep,
  )
  return [...sizes, ...source.matchAll(rawColour)].map(([found]) => found)
}

test.each([
  ['b { font-size: 30rpx }', ['font-size: 30rpx']],
  ['b { font: 700 14px / 1 var(--serif); color: #E63E31 }', ['font: 700 14px', '#E63E31']],
  ['<AppIcon color="rgb(0 0 0 / 50%)" />', ['rgb(0 0 0 / 50%)']],
  ['h1 { font: 700 144rpx / 1 var(--serif) }', []],
  ['small { font-size: 0.6em }', []],
  ['<template v-if="mayAdd" #add>', []],
  ['/* A drawing: a compass plate. */ text { font-size: 9px; fill: #000 }', []],
])('own values in %s', (source, found) => {
  expect(findOwnValues(source)).toEqual(found)
})

test('components take their type and colours from src/ui/tokens.css (see "Code" in docs/look.md)', () => {
  const found = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.vue') && !file.startsWith('gallery'))
    .flatMap((file) => findOwnValues(readFileSync(`src/${file}`, 'utf8')).map((value) => `${file}: ${value}`))
  expect(found).toEqual([])
})
