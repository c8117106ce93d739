import { expect, test } from 'vitest'
import { knownPagePaths } from '@/core/navigation/pageRegistry'
import { resolveRoute } from '@/core/navigation/webPaths'
import { storage } from '@/platform/storage'
import { toolGlyphs } from '@/ui/toolGlyphs'
import { addToolFavorite, readToolFavorites, recordToolUsage, removeToolFavorite } from './favoriteTools'
import { healthTools } from './healthTools'
import { toolCatalog } from './toolCatalog'

test('every tool has a page and a drawing of its own', () => {
  const tools = [...toolCatalog, ...healthTools]
  expect(tools.filter(({ href }) => !knownPagePaths.has(resolveRoute(href).split('?')[0]))).toEqual([])
  const withoutGlyph = tools.filter(({ id }) => !toolGlyphs[id]).map(({ id }) => id)
  expect(withoutGlyph).toEqual(['compass', 'calendar']) // these two are common icons
  expect(new Set(tools.map(({ id }) => id)).size).toBe(tools.length)
})

test('each of the first favourites is a tool that is ready', () => {
  const ready = toolCatalog.filter(({ comingSoon }) => !comingSoon)
  expect(ready.map(({ id }) => id)).toEqual(expect.arrayContaining(readToolFavorites()))
})

test('favourites keep their order, and an empty list stays empty', () => {
  expect(readToolFavorites()).toHaveLength(8)
  addToolFavorite('taiyi')
  expect(addToolFavorite('taiyi').slice(-2)).toEqual(['kongming', 'taiyi'])
  for (const id of readToolFavorites()) removeToolFavorite(id)
  expect(readToolFavorites()).toEqual([])
  storage.set('vexo:tool-favorites', { damaged: true })
  expect(readToolFavorites()[0]).toBe('bazi')
})

test('opened tools are counted', () => {
  recordToolUsage('bazi')
  recordToolUsage('bazi')
  expect(storage.get('vexo:tool-usage')).toEqual({ bazi: 2 })
})
