import { app } from '@server/app'
import { calligrapherId, memberId, physicianId, poetId, readerId, teaMasterId } from '@server/base/accounts'
import { erasePersonalData } from '@server/base/personalData'
import { callAs } from '@server/testing/callAs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { path } from '@/core/server/path'

const ask = async (userId: string | undefined, call: string, body?: object) =>
  (await callAs(userId, call, body)).data

const read = (userId: string, chapterId: string) =>
  callAs(userId, `PUT /classic/progress/${chapterId.split('-')[0]}`, { chapterId, progress: 100 })

function moveClock(days: number): void {
  vi.setSystemTime(Date.now() + days * 86_400_000)
  onTestFinished(() => void vi.useRealTimers())
}

test('a place puts its book on the shelf, and must lie in that book', async () => {
  const wrong = await callAs(poetId, 'PUT /classic/progress/4002', { chapterId: '4003-1', progress: 5 })
  expect(wrong.message).toBe('章节不存在')
  await read(poetId, '4002-3')
  expect((await ask(poetId, 'GET /classic/continue-reading')).items).toMatchObject([
    { book: { title: '论语' }, chapter: { title: '八佾第三' } },
  ])
  await callAs(poetId, 'DELETE /classic/progress/4002')
  expect(await ask(poetId, 'GET /classic/progress/4002')).toBeNull()
  expect(await ask(readerId, 'GET /classic/progress/4002')).toMatchObject({ chapterId: '4002-2' })
})

test('earlier searches are those that found a book, not letters typed on the way or the kinds of the home page', async () => {
  const search = (userId: string, q: string) => ask(userId, path`GET /classics/search?q=${q}`)
  for (const typed of ['论', '论语', '论', '没有这本书', '佛学', '道', '道德经']) await search(poetId, typed)
  expect((await search(poetId, '')).history).toEqual(['道德经', '论语'])
  expect((await search(readerId, '')).history).toEqual([])
})

test('a note sent twice is one note, and nobody else can touch it', async () => {
  const note = { chapterId: '4002-1', position: 0, content: '先说快乐' }
  const { id } = await ask(poetId, 'POST /classic/notes/4002', note)
  await callAs(poetId, 'POST /classic/notes/4002', note)
  expect((await callAs(readerId, `PUT /classic/notes/${id}`, { content: '改' })).code).toBe(404)
  expect((await callAs(readerId, `DELETE /classic/notes/${id}`)).code).toBe(404)
  expect(await ask(poetId, 'GET /classic/notes?bookId=4002')).toMatchObject([note])
})

test.each([
  ['沧浪', 'cāng láng'],
  ['曾参', 'zēng shēn'],
  ['道可道非常道', 'dào kě dào fēi cháng dào'],
  ['女', 'nǚ / rǔ'],
])('the dictionary reads %s as the library does', async (word, pinyin) => {
  expect(await ask(readerId, 'POST /classic/dictionary/lookup', { word })).toMatchObject({ pinyin })
})

test('a translation is ours or none, and says which', async () => {
  const translate = (text: string) => ask(readerId, 'POST /classic/translate', { text, context: '论语' })
  expect(await translate('有朋自遠方來')).toMatchObject({
    translation: expect.stringMatching(/^（所在整段的译文）孔子说/),
    source: expect.stringContaining('学而第一'),
  })
  const { translation, notes } = await translate('仁者见仁，智者见智')
  expect(translation).toContain('注释取自字典')
  expect(notes.join()).toContain('仁（rén）')
})

test.each([
  ['“学而时习之”是什么意思？', '照我们编辑的译注'],
  ['什么是仁', '字典里是这样讲的'],
  ['《道德经》讲了什么？', '八十一章'],
  ['治大国若烹小鲜出自哪里', '道德经 · 第六十章'],
  ['《论语》中“仁”到底是什么意思？', '我欲仁，斯仁至矣'],
  ['儒家、道家、佛家的核心区别是什么？', '（心经'],
  ['《周易》的六十四卦是怎么来的？', '（周易'],
  ['想入门国学，应从哪几部经典读起？', '（道德经 · 第四十八章）'],
  ['请把这段原文翻译成白话文：「子曰：“巧言令色，鮮矣仁。”傳不習乎？」', '我每天多次反省自己'],
  ['显卡驱动怎么安装', '没有查到'],
])('the assistant answers %s', async (question, part) => {
  expect((await ask(readerId, 'POST /classic/ask', { question })).answer).toContain(part)
})

test('the first line of an answer says what was asked, as the rest is folded', async () => {
  const answer = async (question: string) =>
    (await ask(memberId, 'POST /classic/companion/chat', { chapterId: '4002-3', question })).answer
  for (const line of ['是可忍也，孰不可忍也', '三人行，必有我师焉'])
    expect(await answer(`“${line}”是什么意思`)).toMatch(/^照我们编辑的译注，意思是：孔子/)
  expect(await answer('这一章主要讲了什么？')).toMatch(/^.*共 26 段。.*「人而不仁如礼何」/)
})

test('the companion counts down a day, and remembers one book for one person', async () => {
  const chat = (userId: string) =>
    callAs(userId, 'POST /classic/companion/chat', { chapterId: '4002-1', question: '这一章讲了什么' })
  const remembers = async (userId: string, chapterId: string) =>
    (await ask(userId, `GET /classic/companion/session?chapterId=${chapterId}`)).hasMemory
  for (let count = 0; count < 10; count++) await Promise.all([chat(readerId), chat(memberId)])
  expect(await ask(readerId, 'GET /member/ai-quota')).toMatchObject({ remaining: 0 })
  expect((await chat(readerId)).message).toContain('已用完')
  expect((await chat(memberId)).code).toBe(200)

  expect([
    await remembers(readerId, '4002-9'),
    await remembers(readerId, '4003-1'),
    await remembers(poetId, '4002-1'),
  ]).toEqual([true, false, false])
  await callAs(readerId, 'POST /classic/companion/reset', { chapterId: '4002-9' })
  expect([await remembers(readerId, '4002-1'), await remembers(memberId, '4002-1')]).toEqual([false, true])
  moveClock(1)
  expect((await chat(readerId)).code).toBe(200)
})

test('a sentence is spoken with its old readings, and faster when asked', async () => {
  const { spellForVoice } = await import('./voice')
  expect(await spellForVoice('“不亦說乎？”')).toBe('bu2 yi4 yue4 hu1 .')
  expect(await spellForVoice('窮則變，一言以蔽之。')).toBe('qi5 yong2 ze2 bian4 , yi4 yan2 yi3 bi4 zhi1 .')
  const speak = async (rate: string) => {
    const answer = await app.request(
      `/api/v1/tts/synthesize?${new URLSearchParams({ text: '学而时习之。', rate })}`,
    )
    return new Int16Array((await answer.arrayBuffer()).slice(44))
  }
  const [usual, fast] = [await speak('0%'), await speak('100%')]
  expect(usual.some((sample) => sample > 3000)).toBe(true)
  expect(fast.length).toBeLessThan(usual.length * 0.7)
})

async function gather(...friends: string[]) {
  const settings = { classicBookId: '4021', targetChapters: 2, minMembers: 3, maxMembers: 5, durationDays: 7 }
  const { groupId, inviteToken: token } = await ask(readerId, 'POST /shared-reading/groups', settings)
  for (const friend of friends) await callAs(friend, 'POST /shared-reading/join', { token })
  const address = `/shared-reading/groups/${groupId}`
  return { token, address, look: (userId = readerId) => ask(userId, `GET ${address}`) }
}

test('a group is completed by the chapters that were opened after its start, each counted once', async () => {
  const { address, look } = await gather(poetId, poetId, memberId)
  await read(readerId, '4021-1')
  moveClock(1)
  expect((await callAs(poetId, `POST ${address}/start`)).code).toBe(403)
  await callAs(readerId, `POST ${address}/start`)
  for (const friend of [poetId, memberId])
    for (const chapter of ['4021-1', '4021-2']) await read(friend, chapter)
  await read(readerId, '4021-3')
  await read(readerId, '4021-3')
  expect(await look()).toMatchObject({
    status: 'READING',
    memberCount: 3,
    myProgress: { completedChapters: 1 },
  })
  await read(readerId, '4021-2')
  moveClock(30)
  expect(await look(physicianId)).toMatchObject({ status: 'COMPLETED', iAmMember: false, inviteToken: '' })
})

test('a group that is asked for twice is made once, unless somebody has joined it', async () => {
  const { token } = await gather()
  expect((await gather(poetId)).token).toBe(token)
  expect((await gather()).token).not.toBe(token)
})

test('a deleted account holds up no group', async () => {
  const { address, look } = await gather(poetId, memberId)
  await callAs(readerId, `POST ${address}/start`)
  for (const friend of [poetId, memberId])
    for (const chapter of ['4021-1', '4021-2']) await read(friend, chapter)
  erasePersonalData(readerId)
  expect(await look(poetId)).toMatchObject({ status: 'COMPLETED', memberCount: 2 })
  expect((await callAs(undefined, 'GET /shared-reading/invite/daodejing-together')).code).toBe(404)
})

test('a full group starts by itself, takes nobody more, and ends with its time', async () => {
  const { token, address, look } = await gather(poetId, memberId, teaMasterId, physicianId)
  expect((await callAs(calligrapherId, 'POST /shared-reading/join', { token })).message).toContain(
    '无法再加入',
  )
  expect((await callAs(poetId, `DELETE ${address}/leave`)).message).toContain('无法退出')
  moveClock(8)
  await read(readerId, '4021-1')
  expect(await look()).toMatchObject({ status: 'EXPIRED', myProgress: { completedChapters: 0 } })
})
