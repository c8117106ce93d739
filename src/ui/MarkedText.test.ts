import { expect, test } from 'vitest'
import { createApp } from 'vue'
import MarkedText from './MarkedText.vue'

test.each([
  ['学而时习之，不亦说乎', '', []],
  ['知之为知之', '知之', ['知之', '知之']],
  ['AI 伴读', 'ai', ['AI']],
  ['论语(上) 论语上', '(上)', ['(上)']],
  ['<b>论语</b>', '<b>', ['<b>']],
])('in %s, "%s" is marked and nothing is lost', (text, word, marked) => {
  const place = document.createElement('div')
  createApp(MarkedText, { text, word }).mount(place)
  expect([...place.querySelectorAll('mark')].map((mark) => mark.textContent)).toEqual(marked)
  expect(place.textContent).toBe(text)
})
