import { refuseNext } from '@server/app'
import { needAccount, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { getCurrentUser } from '@/core/session/session'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

test('what cannot be saved stays in the form, and what is saved reaches the stored user', async () => {
  const interests = ['命理易学', '经典研读', '诗词书画', '养生武艺', '金石', '琴棋雅艺']
  Object.assign(needAccount(readerId), { nickname: '砚'.repeat(25), interestCategories: interests })
  signIn()
  await visit('/pages/profile/edit')
  await press('保存')
  await screen.findByText('昵称不能超过20个字')
  await fill('昵称', '  ')
  await press('保存')
  await screen.findByText('请输入昵称')

  await fill('昵称', '林间砚')
  await press('节气民俗', 'checkbox') // a sixth one
  await press('金石', 'checkbox')
  refuseNext('PUT /users/profile', new Refusal('昵称已被占用'))
  await press('保存')
  await screen.findByText('昵称已被占用')
  await press('保存')
  await screen.findByText('保存成功')
  expect(getCurrentUser()).toMatchObject({ nickname: '林间砚', interestCategories: interests.slice(0, 4) })
})

test('a save keeps what another phone has saved meanwhile', async () => {
  signIn()
  await visit('/pages/profile/edit')
  await fill('昵称', '林间砚')
  needAccount(readerId).bio = '在别处写下的简介'
  await press('保存')
  await screen.findByText('保存成功')
  expect(needAccount(readerId)).toMatchObject({ nickname: '林间砚', bio: '在别处写下的简介' })
})
