const dayKeys = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat']

/** Of a date such as 2025-03-05. A station that names no hours has no day of rest. */
export const isRestDay = (businessHours: { day: string; isOpen: boolean }[], date: string) =>
  businessHours.some(({ day, isOpen }) => !isOpen && day === dayKeys[new Date(date).getUTCDay()])
