import { createEvent } from './events'

/** The height in px that the soft keyboard covers, 0 when it is closed. */
export const keyboardResized = createEvent<number>()

let height = 0
export const getKeyboardHeight = (): number => height

const viewport = window.visualViewport
// What is missing of the window is the keyboard. Browser bars take less than 100 px.
viewport?.addEventListener('resize', () => {
  const missing = innerHeight - viewport.height
  const covered = missing > 100 ? Math.round(missing) : 0
  if (covered === height) return
  height = covered
  keyboardResized.emit(height)
})
