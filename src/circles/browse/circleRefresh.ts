import { createEvent } from '@/platform/events'

/** Something has been published or removed in this circle; an empty id stands for any circle. */
export const circleRefresh = createEvent<string>()
