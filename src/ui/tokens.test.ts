import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { contrastOf } from './contrast'

const [, onPaper, overFilm] = readFileSync('src/ui/tokens.css', 'utf8').split(
  /^:root|^\[data-ground="dark"\]/m,
)

test.each([
  ['on paper', onPaper],
  ['over a film', overFilm],
])('all text %s can be read on every ground', (_, css) => {
  const tokens = Object.fromEntries([...css.matchAll(/--([\w-]+): (#\w{6});/g)].map(([, ...token]) => token))
  const faint = ['text-strong', 'text-secondary', 'text-soft'].flatMap((text) =>
    ['surface', 'paper', 'paper-deep']
      .filter((ground) => contrastOf(tokens[text], tokens[ground]) < 4.5)
      .map((ground) => `${text} on ${ground}`),
  )
  expect(faint).toEqual([])
})
