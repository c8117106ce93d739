import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'

test('agents are searched on demand, also by their category', async () => {
  await visit('/pkg-circle/circles/bots')
  await screen.findByText('节气生活家')
  await fill('搜索智能体', ' 易学研习 ')
  screen.getByText('节气生活家')

  await press('搜索')
  await expect.poll(() => screen.queryByText('节气生活家')).toBeNull()
  screen.getByText('象数思维训练师')

  await fill('搜索智能体', '航天')
  await press('搜索')
  await screen.findByText('未找到相关智能体')
})
