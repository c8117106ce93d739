/**
 * Lets all who ask for the same thing at the same time share one answer. The key says what is the same; another key
 * starts anew.
 *
 *     const share = createSingleFlight<Config>()
 *     const config = await share(accountId, fetchConfig)
 */
export function createSingleFlight<Answer>() {
  let current: { key: string; answer: Promise<Answer> } | undefined

  return (key: string, ask: () => Promise<Answer>): Promise<Answer> => {
    if (current?.key === key) return current.answer
    const flight = { key, answer: ask() }
    const land = () => {
      if (current === flight) current = undefined
    }
    current = flight
    flight.answer.then(land, land)
    return flight.answer
  }
}
