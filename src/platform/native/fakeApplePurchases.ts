import { type PaymentProvider, setPaymentProviders } from '@/platform/payments'
import { readStorage, writeStorage } from '@/platform/storage'
import type {
  AppleActions,
  AppleAnswer,
  AppleProduct,
  AppleTransaction,
  NativePurchase,
} from './applePurchases'
import { getNativeExtensions, provideNativeExtensions } from './extensions'

type PaymentOutcome = Pick<NativePurchase, 'status' | 'transactionIdentifier'>

/** The shop behind the phone. */
export interface AppStore {
  quote(asked: { productIds: string[] }): Promise<AppleProduct[]>
  /** Takes the money once for each operation. Rejects when nobody knows whether it did. */
  pay(asked: { operationId: string; productId: string; owner: string }): Promise<PaymentOutcome>
  /** What was paid and is not finished yet. */
  unfinished(asked: { owner: string }): Promise<(AppleTransaction & { operationId: string })[]>
  finish(asked: { transactionId: string }): Promise<unknown>
  /** All that was ever paid on this phone. */
  receipts(): Promise<AppleTransaction[]>
}

/** The stand-in server plays the App Store too. */
export function connectAppStore(server = '/api/v1'): AppStore {
  const ask = (action: string) => async (asked: object) => {
    const response = await fetch(`${server}/dev/app-store/${action}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(asked),
    })
    if (!response.ok) throw new Error('The App Store does not answer')
    return (await response.json()).data
  }
  return {
    quote: ask('quote'),
    pay: ask('pay'),
    unfinished: ask('unfinished'),
    finish: ask('finish'),
    receipts: () => ask('receipts')({}),
  }
}

/** The phone's own way to the App Store, which phones without our plugin use. */
export const createFakeAppleProvider = (appStore: AppStore) =>
  ({
    id: 'appleiap',
    requestProduct: (productIds: string[]) => appStore.quote({ productIds }),
    async requestPayment({ productid, username }: { productid: string; username: string }) {
      const asked = { operationId: crypto.randomUUID(), productId: productid, owner: username }
      const { status, transactionIdentifier } = await appStore.pay(asked)
      if (status === 'USER_CANCELLED')
        throw { errMsg: 'requestPayment:fail Payment_appleiap:User Cancelled.' }
      return { transactionIdentifier, productIdentifier: productid, transactionState: '1' }
    },
    restoreCompletedTransactions: ({ username }: { username: string }) =>
      appStore.unfinished({ owner: username }),
    finishTransaction: ({ transactionIdentifier = '' }: AppleTransaction) =>
      appStore.finish({ transactionId: transactionIdentifier }),
    restoreReceipts: () => appStore.receipts(),
  }) satisfies PaymentProvider

type Answers = {
  [Action in keyof AppleActions]: (fields: AppleActions[Action][0]) => Promise<AppleAnswer<Action>>
}

const stateKey = 'native:apple-purchases'

/** Stands in for the purchase plugin. It remembers its operations when the app is closed, in the middle of one too. */
export function createFakeApplePurchases(appStore: AppStore) {
  const state = {
    operations: readStorage<NativePurchase[]>(stateKey, []),
    capability: { status: 'READY', protocol: 1 },
  }
  const unknown = { status: 'UNKNOWN' }
  const find = (operationId: string) => state.operations.find((one) => one.operationId === operationId)

  function change(operation: NativePurchase, outcome: PaymentOutcome): NativePurchase {
    Object.assign(operation, outcome)
    writeStorage(stateKey, state.operations)
    return operation
  }

  const answers: Answers = {
    capability: async () => state.capability,
    quote: async (asked) => ({ status: 'QUOTED', products: await appStore.quote(asked) }),
    async prepare({ productId, owner }) {
      const operation = {
        operationId: crypto.randomUUID(),
        owner: owner.toLowerCase(),
        productId,
        status: '',
      }
      state.operations.push(operation)
      return change(operation, { status: 'PREPARED' })
    },
    async read({ operationId, owner }) {
      const operation = find(operationId)
      if (operation?.status !== 'PURCHASING') return operation ?? unknown
      const paid = (await appStore.unfinished({ owner })).find((one) => one.operationId === operationId)
      const { transactionIdentifier } = paid ?? {}
      return paid ? change(operation, { status: 'TRANSACTION_RECEIVED', transactionIdentifier }) : operation
    },
    async purchase({ operationId }) {
      const operation = find(operationId)
      if (!operation) return unknown
      change(operation, { status: 'PURCHASING' })
      return change(operation, await appStore.pay(operation))
    },
    unfinished: async (asked) => ({
      status: 'QUEUE',
      transactions: (await appStore.unfinished(asked)).map((one) => ({ ...one, vexoStoreKit2: true })),
    }),
    async finish({ transactionId }) {
      await appStore.finish({ transactionId })
      return { status: 'FINISHED', transactionIdentifier: transactionId }
    },
  }

  async function invoke(requestJson: string, callback: (answerJson: string) => void): Promise<void> {
    const { action, ...fields } = JSON.parse(requestJson) as { action: keyof AppleActions }
    const answer = (answers[action] as (fields: object) => Promise<object>)(fields)
    callback(JSON.stringify(await answer.catch(() => unknown)))
  }
  return { state, invoke }
}

/** Has a browser buy as an iPhone does. */
export function installFakeAppStore(server?: string): void {
  const appStore = connectAppStore(server)
  setPaymentProviders([createFakeAppleProvider(appStore)])
  const invokeAppleIapByJs = createFakeApplePurchases(appStore).invoke
  provideNativeExtensions({ ...getNativeExtensions(), invokeAppleIapByJs })
}
