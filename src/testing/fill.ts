import { fireEvent, screen } from '@testing-library/dom'
import { expect } from 'vitest'

/** Types into the field with this label. */
export async function fill(label: string, text: string): Promise<void> {
  fireEvent.input(await screen.findByLabelText(label, { selector: 'input, textarea' }), {
    target: { value: text },
  })
}

/** Presses what is called so, as soon as it is there. */
export async function press(name: string | RegExp, role = 'button'): Promise<void> {
  ;(await screen.findByRole(role, { name })).click()
}

/** Presses a dialog's button and waits until the dialog has gone, so that the next one is not taken for it. */
export async function answer(name: string): Promise<void> {
  await press(name)
  await expect.poll(() => screen.queryByRole('button', { name })).toBeNull()
}
