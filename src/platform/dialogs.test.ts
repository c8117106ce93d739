import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { alert, chooseAction, confirm, prompt } from './dialogs'
import '@/testing/screen'

test('dialogs that are asked for at the same time come one after the other', async () => {
  const answers = [
    confirm({ title: '第一问' }),
    alert({ message: '知会一声' }),
    prompt({ title: '第三问', value: '甲' }),
  ]
  await screen.findByText('第一问', {}, { timeout: 5000 }) // the widgets are loaded on demand
  expect(screen.queryByText('知会一声')).toBeNull()
  screen.getByRole('button', { name: '取消' }).click()

  await screen.findByText('知会一声')
  expect(screen.queryByRole('button', { name: '取消' })?.checkVisibility()).toBeFalsy()
  screen.getByRole('button', { name: '确认' }).click()

  await screen.findByText('第三问')
  screen.getByRole('button', { name: '确认' }).click()
  expect(await Promise.all(answers)).toEqual([false, undefined, '甲'])
})

test('a list of actions has the focus while it is open, and gives it back', async () => {
  const button = document.body.appendChild(document.createElement('button'))
  button.focus()
  const choice = chooseAction(['甲', '乙'])
  await expect.poll(() => document.activeElement?.contains(screen.queryByText('乙'))).toBe(true)
  expect(document.activeElement).not.toBe(document.body)
  screen.getByText('乙').click()
  expect(await choice).toBe(1)
  await expect.poll(() => document.activeElement).toBe(button)
})
