import { calligrapherId, needAccount, newcomerId, poetId, practitionerId } from '@server/base/accounts'
import { videos } from '@server/video/videos'
import { screen, within } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import * as uploads from '@/core/server/uploads'
import { pickVideo, toLocalFile } from '@/platform/pickers'
import { readStorage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { listMetrics, rankWorks, toTrendBars } from './creator/creatorFigures'

vi.mock(import('@/platform/pickers'), async (original) => ({ ...(await original()), pickVideo: vi.fn() }))

const film = (given = {}) => ({
  ...toLocalFile(new File(['film'], 'film.mp4', { type: 'video/mp4' })),
  ...{ duration: 45.4, width: 540, height: 960, thumbnailPath: '', ...given },
})

test.each([
  ['too long', () => Promise.resolve(film({ duration: 61 })), /最长 60 秒，请剪短/],
  ['too large', () => Promise.resolve(film({ size: 2 ** 30 })), /不能超过 200 MB/],
  ['only sound', () => Promise.resolve(film({ width: 0 })), /无法读取/],
  ['no film', () => Promise.reject(new Error('video:fail')), /无法读取/],
])('a file that is %s is refused with its reason, and the film before it stays', async (_, pick, reason) => {
  signIn(practitionerId)
  vi.mocked(pickVideo).mockResolvedValueOnce(film()).mockImplementationOnce(pick)
  await visit('/videos/publish')
  await press(/^选择视频/)
  await press('重新选择视频')
  await screen.findByText(reason)
  screen.getByText('00:45')
})

test.each([
  [practitionerId, '101', '提交授权申请'],
  [practitionerId, '110', '查看成长进度'],
  [poetId, '112', '去完成实名认证'],
])('without a grant, %s in circle %s is offered %s and stays inside it', async (userId, circleId, step) => {
  signIn(userId)
  await visit(`/videos/publish?circleId=${circleId}`)
  await screen.findByText('切换')
  await press('全平台', 'tab')
  await screen.findByRole('button', { name: step })
  await press('先发到圈内')
  screen.getByRole('tab', { name: '仅圈子内', selected: true })
})

test('who is in no circle hears so before the film is uploaded', async () => {
  signIn(newcomerId)
  vi.mocked(pickVideo).mockResolvedValueOnce(film())
  const upload = vi.spyOn(uploads, 'uploadVideo')
  await visit('/videos/publish')
  await press(/^选择视频/)
  await fill('标题', '初见')
  await press('发布')
  await screen.findByText('请选择所属圈子')
  expect(upload).not.toHaveBeenCalled()
  await press('所属圈子')
  await screen.findByText('你还没有可发布的圈子')
})

test('editing keeps what was entered when the answer is lost, and never makes a second film', async () => {
  signIn(calligrapherId)
  const count = videos.records.length
  await visit('/videos/publish?id=3015')
  await screen.findByDisplayValue('十三画，左窄右宽')
  await fill('标题', ' 福字新写 ')
  cutRoad('PUT /videos/3015', 'back')
  await press('保存')
  await screen.findByText(/网络/)
  await press('保存')
  await screen.findByText('已保存')
  expect(videos.records).toHaveLength(count)
  expect(videos.records.find(({ id }) => id === '3015')).toMatchObject({
    title: '福字新写',
    visibility: 'PLATFORM',
    productIds: ['5023', '5003'],
    coverUrl: expect.stringContaining('blessing'),
  })
})

test('what is changed on another phone meanwhile outlives a change here, unless both have changed the same', async () => {
  signIn(calligrapherId)
  await visit('/videos/publish?id=3015')
  await fill('标题', '福字再写')
  const work = videos.records.find(({ id }) => id === '3015')!
  Object.assign(work, { title: '福', description: '另一部手机上写的', productIds: ['5003'] })
  await press('保存')
  await press('保留我的')
  await screen.findByText('已保存')
  expect(work).toMatchObject({ title: '福字再写', description: '另一部手机上写的', productIds: ['5003'] })
})

test('a draft that is taken up again brings back only what was changed in it, and asks where both were', async () => {
  signIn(calligrapherId)
  await visit('/videos/publish?id=3015')
  await fill('标题', '福字三写')
  dispatchEvent(new Event('pagehide'))
  const work = videos.records.find(({ id }) => id === '3015')!
  Object.assign(work, { title: '福', description: '这期间在别处改的' })
  await visit('/videos/publish?id=3015')
  await press('恢复')
  await press('保留我的')
  await screen.findByDisplayValue('福字三写')
  await press('保存')
  await screen.findByText('已保存')
  expect(work).toMatchObject({ title: '福字三写', description: '这期间在别处改的' })
})

test('a deleted work leaves the list and the totals', async () => {
  signIn(calligrapherId)
  await visit('/videos/creator')
  within(await screen.findByRole('article', { name: /斗方/ }))
    .getByRole('button', { name: '删除' })
    .click()
  within(await screen.findByRole('dialog'))
    .getByRole('button', { name: '删除' })
    .click()
  await screen.findByText('我的作品（1）')
  await expect.poll(() => screen.getByText('总播放').parentElement?.textContent).toContain('640')
})

test('a name that was changed on the way stays when the creator settings are saved', async () => {
  signIn(calligrapherId)
  await visit('/videos/creator/settings')
  await fill('个人网站', 'linchi.example')
  await press(/点击头像更换/)
  await fill('昵称', '池边客')
  await press('保存')
  await screen.findByDisplayValue('linchi.example')
  await press('保存设置')
  await screen.findByText('保存成功')
  screen.getByDisplayValue('池边客')
  expect(needAccount(calligrapherId).nickname).toBe('池边客')
})

test('a search without hits is remembered, and offers what others watch', async () => {
  await visit('/videos/search')
  await fill('搜索短视频', '没有这个')
  screen.getByRole<HTMLFormElement>('search').requestSubmit()
  await screen.findByText('大家都在看')
  expect(screen.getAllByRole('link')).toHaveLength(4)
  expect(readStorage('video_search_history')).toEqual(['没有这个'])
})

test('chart and ranking show only what the server has told under that name', () => {
  const viewTrend = [1, 0, 1000].map((views) => ({ views, likes: 1, comments: 9 }))
  const videoMetrics = [
    { id: 'a', title: '甲', views: 1, likes: 5 },
    { id: 'b', title: '乙', views: 2, likes: 0 },
  ]
  const analytics = { viewTrend, videoMetrics }
  expect(listMetrics(analytics)).toEqual(['views', 'likes'])
  expect(toTrendBars(analytics, 'views', 7)).toEqual([0, 0, 0, 0, 6, 0, 100])
  expect(rankWorks(analytics, [], 'followers')).toMatchObject({
    by: 'views',
    rows: [{ id: 'b' }, { id: 'a' }],
  })
  expect(rankWorks(analytics, [], 'likes')).toMatchObject({ by: 'likes', rows: [{ id: 'a' }, { id: 'b' }] })
})
