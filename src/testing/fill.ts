import { fireEvent, screen } from '@testing-library/dom'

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
