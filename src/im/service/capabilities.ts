import { getJson } from '@/core/server/requestClient'

export interface ImCapabilities {
  /** "FALLBACK": the server keeps the messages between two people itself. Anything else: the chat service does. */
  mode: string
  groups: boolean
  friends: boolean
}

export type ImMode = 'FALLBACK' | 'TENCENT'

const freshFor = 30_000
let known: { capabilities: ImCapabilities; at: number } | undefined

/** The pages `force` it at each of their rounds, so that a change reaches them while they are open. */
export async function getCapabilities(force = false): Promise<ImCapabilities> {
  if (force || !known || Date.now() - known.at >= freshFor)
    known = { capabilities: await getJson<ImCapabilities>('/im/capabilities'), at: Date.now() }
  return known.capabilities
}

export const getMode = async (force = false): Promise<ImMode> =>
  (await getCapabilities(force)).mode === 'FALLBACK' ? 'FALLBACK' : 'TENCENT'

export async function needCapability(flag: 'groups' | 'friends', refusal: string): Promise<void> {
  if (!(await getCapabilities())[flag]) throw new Error(refusal)
}

/** The chat service tells what is new by itself; the server's own store must be asked. */
export const pollPauses: Record<ImMode, number> = { FALLBACK: 3000, TENCENT: 30_000 }
