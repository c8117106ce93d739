import { isRecord } from '@/core/server/isRecord'
import type { ApplePaymentChannel } from './channel'

type RestorePhase = 'IDLE' | 'PENDING' | 'READY' | 'FAILED' | 'UNKNOWN'

interface RestoreState {
  phase: RestorePhase
  /** Each once. */
  receipts: string[]
  nativeTransactions: unknown[]
  errorCode?: string
}

export interface LegacyRestoreAttempt {
  /** The account revision when it was made. */
  revision: number
  snapshot(): RestoreState
  /** Resolves in every case, at the latest after a minute. A later answer still counts. */
  start(): Promise<RestoreState>
}

const isReceipt = (value: unknown): value is string =>
  typeof value === 'string' &&
  value.length <= 2_000_008 &&
  value.length % 4 === 0 &&
  /^[a-z\d+/]+={0,2}$/i.test(value)

function readTransactions(answer: unknown): Pick<RestoreState, 'phase'> & Partial<RestoreState> {
  if (!Array.isArray(answer) || answer.length > 10_000 || !answer.every(isRecord))
    return { phase: 'FAILED', errorCode: 'INVALID_NATIVE_RESTORE_RESULT' }
  const receipts = [...new Set(answer.map((entry) => entry.transactionReceipt).filter(isReceipt))]
  const isMissing = answer.length > 0 && !receipts.length
  return {
    phase: 'READY',
    receipts,
    nativeTransactions: answer,
    errorCode: isMissing ? 'NATIVE_RECEIPT_MISSING' : undefined,
  }
}

/** Asks the phone for the receipts of all that was ever bought on it. */
export function createLegacyRestoreAttempt(
  channel: ApplePaymentChannel,
  revision: number,
): LegacyRestoreAttempt {
  const state: RestoreState = { phase: 'IDLE', receipts: [], nativeTransactions: [] }
  const snapshot = () => structuredClone(state)

  async function start(): Promise<RestoreState> {
    if (state.phase !== 'IDLE') throw new Error('RESTORE_ALREADY_STARTED')
    if (channel.id !== 'appleiap' || !channel.restoreReceipts)
      throw new Error('LEGACY_RESTORE_BRIDGE_UNAVAILABLE')
    state.phase = 'PENDING'
    const take = (answer?: unknown) =>
      void Object.assign(state, { errorCode: undefined }, readTransactions(answer))
    let answer: Promise<unknown>
    try {
      answer = channel.restoreReceipts({ manualFinishTransaction: true })
    } catch {
      Object.assign(state, { phase: 'UNKNOWN', errorCode: 'LEGACY_RESTORE_CALL_RESULT_UNKNOWN' })
      return snapshot()
    }
    let timer: ReturnType<typeof setTimeout>
    const isLate = new Promise<void>((resolve) => {
      timer = setTimeout(() => {
        Object.assign(state, { phase: 'UNKNOWN', errorCode: 'LEGACY_RESTORE_RESULT_UNKNOWN' })
        resolve()
      }, 60_000)
    })
    const isAnswered = answer.then(take, () => take()).then(() => clearTimeout(timer))
    await Promise.race([isLate, isAnswered])
    return snapshot()
  }

  return { revision, snapshot, start }
}

/** There is one for as long as the app runs: a second one could not tell whose answer comes. */
export const legacyRestore: { attempt?: LegacyRestoreAttempt } = {}

export const isRestorePending = (): boolean =>
  ['PENDING', 'UNKNOWN'].includes(legacyRestore.attempt?.snapshot().phase ?? '')
