import { refuseNext } from '@server/app'
import { classicistId, practitionerId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { knowledge } from '@server/circles/assistant/knowledge'
import { makeEntry } from '@server/circles/assistant/knowledgeRecord'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const base = '/pkg-circle/circles/knowledge?id=103'
const voiceRole = '/pkg-circle/circles/voice-agent?circleId=101'
const entryField = '写下一条你的观点或答疑要点，AI 将据此回答成员提问'
const readField = async (label: string) => (await screen.findByLabelText<HTMLInputElement>(label)).value

test('a member is shown no empty knowledge base, but why it is closed', async () => {
  signIn(readerId)
  await visit(base)
  await screen.findByText('加载失败（需圈主身份访问）')
  expect(screen.queryByText('知识库还是空的')).toBeNull()
})

test('an entry whose answer was lost keeps its text and is added once; it can be removed', async () => {
  signIn(classicistId)
  await visit(base)
  await press('手动新增条目')
  await fill(entryField, '温故而知新')
  cutRoad('POST /circles/103/knowledge', 'back')
  await press('添加')
  await screen.findByText(/网络/)
  expect(await readField(entryField)).toBe('温故而知新')
  await press('添加')
  await screen.findByText('已入库 · 6')

  await press(/^温故而知新/)
  await press('删除条目')
  await press('确认')
  await screen.findByText('已入库 · 5')
})

test('a long base comes page by page, also after a failure', async () => {
  knowledge.records.push(
    ...Array.from({ length: 20 }, (_, place) => makeEntry('103', classicistId, `第${place}条`)),
  )
  signIn(classicistId)
  await visit(base)
  await screen.findByText('查看更多知识 · 已显示 20/25')
  refuseNext('GET /circles/103/knowledge', new Refusal('服务繁忙'))
  await press('加载更多知识条目')
  await press('重试加载更多知识条目')
  await screen.findByText('晨读的次序')
})

test('a voice role is checked, outlives leaving the page and a lost answer, and is locked under review', async () => {
  signIn(practitionerId)
  const stack = await visit(voiceRole)
  await fill('角色名', ' 云竹·子平 ')
  await press('提交审核')
  await screen.findByText('请填写角色提示词')
  await fill('性格与说话风格', '沉稳')
  await fill('角色提示词', '只讲理路。')

  await stack.replace('/pkg-circle/circles/knowledge-universe?id=101')
  await screen.findByText('相连知识点：十神、月令')
  await stack.replace(voiceRole)
  expect(await readField('角色提示词')).toBe('只讲理路。')

  cutRoad('POST /circles/101/voice-agent/submit', 'back')
  await press('提交审核')
  await screen.findByText(/网络/)
  await press('提交审核')
  await screen.findByRole('button', { name: '审核中' })
  expect(screen.getByRole('textbox', { name: '角色名' })).toMatchObject({
    value: '云竹·子平',
    disabled: true,
  })
})
