import { readStorage, writeStorage } from '@/platform/storage'
import type { AppleActions, AppleAnswer, AppleProduct, NativePurchase } from './applePurchases'

type Answers = {
  [Action in keyof AppleActions]: (fields: AppleActions[Action][0]) => AppleAnswer<Action>
}

/** Every product can be bought, and costs the same. */
const describeProduct = (productid: string): AppleProduct => ({
  productid,
  price: 6,
  pricelocal: 'currency=CNY',
  localizedPrice: '¥6.00',
})

const stateKey = 'native:apple-purchases'

/** Stands in for the purchase plugin and the App Store behind it. Purchases outlive the process, as Apple's queue does. */
export function createFakeApplePurchases() {
  const state = {
    purchases: readStorage<NativePurchase[]>(stateKey, []),
    /** What the next purchase comes to. */
    outcome: 'TRANSACTION_RECEIVED',
    protocol: 1,
  }
  const find = (operationId: string) =>
    state.purchases.find((purchase) => purchase.operationId === operationId)
  const unknown = { status: 'UNKNOWN' }

  const answers: Answers = {
    capability: () => ({ status: 'READY', protocol: state.protocol }),
    quote: ({ productIds }) => ({ status: 'QUOTED', products: productIds.map(describeProduct) }),
    prepare({ productId, owner }) {
      const operationId = crypto.randomUUID()
      const purchase = { operationId, owner: owner.toLowerCase(), productId, status: 'PREPARED' }
      state.purchases.push(purchase)
      return purchase
    },
    read: ({ operationId }) => find(operationId) ?? unknown,
    purchase({ operationId }) {
      const purchase = find(operationId)
      if (!purchase) return unknown
      purchase.status = state.outcome
      if (state.outcome === 'TRANSACTION_RECEIVED') purchase.transactionIdentifier ??= String(Date.now())
      return purchase
    },
    unfinished: ({ owner }) => ({
      status: 'QUEUE',
      transactions: state.purchases
        .filter((purchase) => purchase.owner === owner.toLowerCase() && purchase.transactionIdentifier)
        .map(({ transactionIdentifier, productId }) => ({
          transactionIdentifier,
          productIdentifier: productId,
          transactionState: 1,
          vexoStoreKit2: true,
        })),
    }),
    finish({ transactionId }) {
      state.purchases = state.purchases.filter((purchase) => purchase.transactionIdentifier !== transactionId)
      return { status: 'FINISHED', transactionIdentifier: transactionId }
    },
  }

  async function invoke(requestJson: string, callback: (answerJson: string) => void): Promise<void> {
    const { action, ...fields } = JSON.parse(requestJson) as { action: keyof AppleActions }
    await Promise.resolve() // the answer never comes within the call
    const answer = (answers[action] as (fields: object) => object)(fields)
    writeStorage(stateKey, state.purchases)
    callback(JSON.stringify(answer))
  }
  return { state, invoke }
}
