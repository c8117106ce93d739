import { practitionerId, readerId } from '@server/base/accounts'
import { changeSettings, configOf } from '@server/circles/governance/settings'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { holdRoad } from '@/testing/cutRoad'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const switchOf = (name: string) => screen.getByRole('switch', { name })

test('what is changed while the settings are being saved outlasts the answer', async () => {
  signIn(practitionerId)
  await visit('/pkg-circle/circles/rules?id=101')
  const save = await screen.findByRole('button', { name: '保存圈规设置' })
  switchOf('新成员发帖先审后发').click()
  changeSettings('101', { muteDays: 30 }) // as another manager does
  const held = holdRoad('PUT /circle-governance/101/config')
  save.click()
  const release = await held
  switchOf('被举报自动隐藏').click()
  release()

  await screen.findByText('圈规设置已保存')
  expect(configOf('101')).toMatchObject({
    newMemberReviewEnabled: true,
    reportAutoHideEnabled: false,
    muteDays: 30,
  })
  expect(switchOf('被举报自动隐藏').getAttribute('aria-checked')).toBe('true')
})

test('a member reads the rules, and finds nothing to change', async () => {
  signIn(readerId)
  await visit('/pkg-circle/circles/rules?id=103')
  await screen.findByText('可以争义理，不可以讥人。')
  screen.getByText(/当前以只读展示/)
  expect(screen.queryByRole('button', { name: /保存圈规设置|添加条文|一键套用模板/ })).toBeNull()
})
