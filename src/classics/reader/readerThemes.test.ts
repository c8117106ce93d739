import { expect, test } from 'vitest'
import { contrastOf } from '@/ui/contrast'
import { readerThemes } from './readerThemes'

test.each(Object.values(readerThemes))('all text can be read on the paper $label', (theme) => {
  const { text, secondary, accent, page, sheet, well } = theme
  const contrasts = [text, secondary, accent].flatMap((colour) =>
    [page, sheet, well].map((ground) => contrastOf(colour, ground)),
  )
  expect(Math.min(...contrasts)).toBeGreaterThanOrEqual(4.5)
})
