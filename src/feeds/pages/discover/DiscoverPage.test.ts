import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { screen, within } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { press } from '@/testing/fill'
import { visit } from '@/testing/visit'

const discover = '/pages/discover/index'
const categoryCall = 'GET /recommend/smart-feed/category'

async function sectionOf(title: string) {
  const heading = await screen.findByRole('heading', { name: new RegExp(`^${title}`) })
  return within(heading.closest('section') as HTMLElement)
}

test('a section grows by four', async () => {
  await visit(discover)
  const courses = await sectionOf('精选课程')
  expect(courses.getAllByRole('link')).toHaveLength(4)
  courses.getByRole('button', { name: '查看更多' }).click()
  await expect.poll(() => courses.getAllByRole('link').length).toBe(8)
})

test('a section that fails does not keep the others away, and can be asked for again', async () => {
  refuseNext(categoryCall, new Refusal('服务繁忙'))
  await visit(discover)
  await sectionOf('经典古籍')
  expect(screen.queryByRole('heading', { name: /精选课程/ })).toBeNull()
  await press('重试更新发现内容')
  await sectionOf('精选课程')
  expect(screen.queryByText('内容更新未完成')).toBeNull()
})
