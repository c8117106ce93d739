import { luZhibai } from '@server/people'
import { expect, test } from 'vitest'
import { flattenReplies } from './comment'

test('the answers to an answer follow it, and say whom they answer', () => {
  const reply = (id: string, nickname: string, replies: unknown[] = []) => ({
    id,
    user: { nickname },
    replies,
  })
  const talk = [reply('1', '半山', [reply('2', luZhibai.nickname, [reply('3', '半山')])]), reply('4', '苏茗')]
  expect(flattenReplies(talk).map(({ id, replyToName }) => [id, replyToName])).toEqual([
    ['1', undefined],
    ['2', '半山'],
    ['3', '陆知白'],
    ['4', undefined],
  ])
})
