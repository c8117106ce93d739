import { classicistId } from '@server/base/accounts'
import { fireEvent, screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { wait } from '@/core/page/wait'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

test('the keys of a row reach the tab that leads to another page, and do not open it', async () => {
  signIn()
  await visit(`/pkg-circle/circles/consult-ask?circleId=103&answererId=${classicistId}`)
  const chosen = await screen.findByRole('tab', { name: '指定达人提问' })
  chosen.focus()
  fireEvent.keyDown(chosen, { key: 'End' })
  expect(document.activeElement?.textContent).toContain('悬赏提问')
  await wait(300) // as long as the other page takes to open
  expect(currentPagePath()).toContain('consult-ask')
})
