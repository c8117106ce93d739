import { refuseNext } from '@server/app'
import { memberId, practitionerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { articles } from '@server/circles/posts/articles'
import { posts } from '@server/circles/posts/posts'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { suspendSession } from '@/core/session/session'
import * as dialogs from '@/platform/dialogs'
import * as pickers from '@/platform/pickers'
import { storage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const editor = '/pkg-circle/circles/editor'
const typed = () => screen.getByLabelText<HTMLTextAreaElement>('正文').value

test('a draft that does not load leaves the copy on the device alone, and a retry offers it', async () => {
  signIn(practitionerId)
  const key = `draft:circle-editor:${practitionerId}:unassigned:2101`
  storage.set(key, JSON.stringify({ type: 'article', content: '昨夜续写的一段', selectedCircle: '101' }))
  refuseNext('GET /articles/2101', new Refusal('服务繁忙'))
  await visit(`${editor}?draftId=2101`)
  await screen.findByText('服务繁忙')
  expect(screen.queryByRole('button', { name: '草稿' })).toBeNull()
  dispatchEvent(new Event('pagehide'))

  await press('重试')
  await press('恢复')
  await expect.poll(typed).toBe('昨夜续写的一段')
})

test('a draft that was deleted elsewhere goes on from the copy on the device', async () => {
  signIn(practitionerId)
  const copy = { type: 'article', title: '残稿', content: '只剩这一份', selectedCircle: '101' }
  storage.set(`draft:circle-editor:${practitionerId}:unassigned:2999`, JSON.stringify(copy))
  await visit(`${editor}?draftId=2999`)
  await press('恢复')
  await screen.findByRole('tab', { name: '写文章' })
  await press('草稿')
  await expect.poll(() => articles.records.filter(({ title }) => title === '残稿')).toHaveLength(1)
})

test('a draft that is given another circle appears there, and only there', async () => {
  signIn(practitionerId)
  await visit(`${editor}?draftId=2101`)
  await press('子平命理研习社')
  await press('紫微斗数夜谈', 'radio')
  await screen.findByRole('tab', { name: '写文章' })
  await press('发布')
  await screen.findByText('已发布，静候知音')
  await expect
    .poll(() => articles.records.filter(({ title }) => title.startsWith('月令为什么')))
    .toMatchObject([{ circleId: '110', isPublished: true }])
})

test('a draft that was saved on another phone meanwhile keeps what was changed there', async () => {
  signIn(practitionerId)
  await visit(`${editor}?draftId=2101`)
  await screen.findByRole('tab', { name: '写文章' })
  const saved = articles.records.find(({ id }) => id === '2101')!
  saved.title = '别处改的标题'
  await fill('正文', '这里改的正文')
  await press('草稿')
  await screen.findByText('草稿已保存')
  expect(saved).toMatchObject({ title: '别处改的标题', content: '<p>这里改的正文</p>' })
  expect(screen.getByLabelText<HTMLInputElement>('标题').value).toBe('别处改的标题')
})

test('the products of an article are still linked when its saved draft is opened again', async () => {
  signIn(practitionerId)
  const stack = await visit(`${editor}?draftId=2101`)
  await screen.findByRole('tab', { name: '写文章' })
  await press('添加商品')
  await press(/松烟手工墨/)
  await press('草稿')
  await screen.findByText('草稿已保存')
  await stack.relaunch(`${editor}?draftId=2101`)
  await press('恢复')
  await screen.findByRole('button', { name: /^移除松烟手工墨/ })
})

test('an article stays one in a circle where its writer can only post', async () => {
  signIn(practitionerId)
  await visit(`${editor}?draftId=2101`)
  await press('子平命理研习社')
  await press('论语晨读', 'radio')
  await screen.findByText('仅圈主/合伙人/管理员可发文章')
  screen.getByRole('tab', { name: '写文章', selected: true })
  expect(screen.getByLabelText<HTMLTextAreaElement>('标题').value).toContain('月令')
})

test.each([
  { since: 'left alone', change: {}, left: [] },
  {
    since: 'rewritten elsewhere',
    change: { content: '别处改过', updatedAt: '2099-01-01' },
    left: ['别处改过'],
  },
])(
  'an article is published from the copy on the device, its server draft $since',
  async ({ since, change, left }) => {
    vi.spyOn(dialogs, 'confirm').mockResolvedValue(true)
    signIn(practitionerId)
    const address = `${editor}?circleId=101&type=article`
    const written = {
      type: 'article',
      title: since,
      content: '头一晚',
      cover: '/cover.png',
      selectedCircle: '101',
    }
    storage.set(`draft:circle-editor:${practitionerId}:101:new`, JSON.stringify(written))
    const find = (isPublished: boolean) =>
      articles.records.filter((one) => one.title === since && one.isPublished === isPublished)
    const stack = await visit(address)
    await screen.findByRole('tab', { name: '写文章' })
    await press('草稿')
    await screen.findByRole('button', { name: '草稿', busy: false })
    await expect
      .poll(() => storage.get(`draft:circle-editor:${practitionerId}:101:new`))
      .toContain('updatedAt')
    Object.assign(find(false)[0], change)

    await stack.relaunch(address)
    await expect.poll(typed).toBe('头一晚')
    await screen.findByRole('tab', { name: '写文章' })
    await fill('正文', '第二晚')
    await press('发布')
    await expect.poll(() => find(true)).toMatchObject([{ content: '<p>第二晚</p>' }])
    expect(find(false).map(({ content }) => content)).toEqual(left)
  },
)

test('a post whose answer is lost stays in the editor, and is there once when it is sent again', async () => {
  signIn(memberId)
  await visit(`${editor}?circleId=101&type=article`)
  await screen.findByPlaceholderText('分享你的想法...') // a plain member writes no articles
  await fill('正文', '请教一个藏干的问题')
  cutRoad('POST /circles/101/posts', 'back')
  await press('发布')
  const sent = () => posts.records.filter(({ content }) => content === typed())
  await expect.poll(sent).toHaveLength(1)
  await screen.findByRole('button', { name: '发布', busy: false })

  await press('发布')
  await screen.findByText('已发布，静候知音')
  expect(sent()).toHaveLength(1)
  expect(storage.keys().filter((key) => key.startsWith('draft:'))).toEqual([])
})

test('a post waits for a picture that failed to upload, until that is given up', async () => {
  const file = new File(['?'], '盘.png', { type: 'image/png' })
  vi.spyOn(pickers, 'pickImages').mockResolvedValue([{ file, path: 'blob:chart' } as never])
  signIn(memberId)
  await visit(`${editor}?circleId=101`)
  await fill('正文', '请看这张盘')
  cutRoad('POST /upload/image', 'there')
  cutRoad('POST /upload/image', 'there') // one that is cut begins again once
  await press('添加图片')
  await screen.findByRole('button', { name: '重试' })
  await press('发布')
  await screen.findByText('有图片未上传成功，请重试或移除后发布')

  await press('取消上传')
  await press('发布')
  await screen.findByText('已发布，静候知音')
})

test('what was typed when the session ran out comes back to its writer alone', async () => {
  signIn(memberId)
  const stack = await visit(`${editor}?circleId=101`)
  await fill('正文', '写到一半')
  await screen.findByText('草稿已保存到本机')
  suspendSession()
  await stack.relaunch('/pkg-auth/login/index')
  expect(storage.keys().filter((key) => key.startsWith('draft:'))).toEqual([])

  signIn(memberId)
  expect(storage.get(`draft:circle-editor:${memberId}:101:new`)).toContain('写到一半')
})

test('the assistant finds the source of a quotation and appends it', async () => {
  signIn(memberId)
  await visit(`${editor}?circleId=103`)
  await fill('正文', '今早读到“见贤思齐焉”。\n\n')
  await press('创作助手')
  await press('分析全文找出处')
  ;(await screen.findAllByRole('button', { name: '插入引文' }, { timeout: 20_000 }))[0].click()
  await expect.poll(typed).toMatch(/^今早读到“见贤思齐焉”。\n\n> 「.*见贤思齐焉.*」\n> ——《论语·里仁.*》\n$/)
}, 30_000)
