import { createEvent } from '@/platform/events'

/** The live of this room was ended in the console, which has gone back to the page that broadcasts it. */
export const hostEnded = createEvent<string>()
