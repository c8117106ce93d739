import { createEvent } from './events'

/** An error that nobody has caught, as text. */
export const appFailed = createEvent<string>()
/** A promise has failed and nobody has asked for its outcome. */
export const promiseFailed = createEvent()

addEventListener('error', ({ error, message }) => appFailed.emit(String(error ?? message)))
addEventListener('unhandledrejection', () => promiseFailed.emit())
