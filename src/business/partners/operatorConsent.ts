import { createEvent } from '@/platform/events'

/** The operator's agreement has been agreed to on its own page: the enrolment below it ticks its box. */
export const operatorAgreementAccepted = createEvent()
