import { createSingleFlight } from '@/core/server/singleFlight'
import { confirm } from '@/platform/dialogs'
import { findFirstHelp, firstHelp } from './firstHelp'

/**
 * Stands before what people write to a person, pay for, or have reworked: whoever speaks of dying sees first where help
 * is, and may still go on. It stands in the way once; an illness is for the person who is asked.
 *
 *     const maySend = useHelpBeforeSending()
 *     if (await maySend(question)) await run(() => api.ask(question))
 */
export function useHelpBeforeSending() {
  const ask = createSingleFlight<boolean>()
  let isSeen = false

  return async (...words: string[]): Promise<boolean> => {
    const message = findFirstHelp(words.join('\n'))
    if (!message || message === firstHelp.illness || isSeen) return true
    const stop = { message, confirmText: '先停一停', cancelText: '仍要继续', backAgrees: true }
    isSeen = !(await ask(message, () => confirm(stop)))
    return isSeen
  }
}
