import { createEvent } from './events'

/** Another tab has written to the storage. */
export const storageChangedElsewhere = createEvent()

addEventListener('storage', () => storageChangedElsewhere.emit())
