import { path } from '@/core/server/path'
import { getAccessToken, getAccountRevision, getCurrentUserId } from '@/core/session/session'
import { storage } from '@/platform/storage'
import { isUuid, type LedgerScope, readGuestPurchaseRecord, toGuestSession } from './guestIdentity'
import { getProductionGuestSession, toGuestOfLedger } from './guestSession'

/** Somebody who holds test purchases: what they do with them runs on a service of its own. */
export interface SandboxIdentity {
  accountReference: string
  kind: 'ACCOUNT' | 'GUEST'
  revision: number
}

interface Credentials {
  accessToken: string
  contextId?: string
  credential?: string
}

/** What each identity was made from. Nobody else gets to see it. */
const snapshots = new WeakMap<SandboxIdentity, Credentials>()

/** Which ledger an account's purchases are in. */
interface DigitalUseScopeRecord {
  accountReference: string
  revision: number
  ledgerScope: LedgerScope
}

const scopeKey = 'vexo:apple-digital-use-scope-v1'

function readDigitalUseScope(): Partial<DigitalUseScopeRecord> {
  try {
    return Object(storage.get(scopeKey))
  } catch {
    throw new Error('无法核对数字使用环境，请重新核对原购买结果')
  }
}

function makeIdentity(
  accountReference: string,
  kind: SandboxIdentity['kind'],
  credentials: Credentials,
): SandboxIdentity {
  const identity = { accountReference, kind, revision: getAccountRevision() }
  snapshots.set(identity, credentials)
  return identity
}

/**
 * Throws when it cannot be told whether the purchases are tests. No call may then leave, or a test would reach the
 * ordinary ledger.
 */
export function getSandboxIdentity(): SandboxIdentity | undefined {
  const accessToken = getAccessToken()
  if (accessToken) {
    const { accountReference, revision, ledgerScope } = readDigitalUseScope()
    const isSandbox =
      ledgerScope === 'SANDBOX' &&
      isUuid(accountReference) &&
      accountReference === getCurrentUserId() &&
      revision === getAccountRevision()
    return isSandbox ? makeIdentity(accountReference, 'ACCOUNT', { accessToken }) : undefined
  }
  const record = Object(readGuestPurchaseRecord())
  if (Object(record.session).ledgerScope !== 'SANDBOX') return undefined
  const guest = toGuestOfLedger(record, 'SANDBOX')
  if (!guest) throw new Error('原 Sandbox 使用凭据待恢复，不能改走正式服务')
  const { contextId, credential } = guest
  return makeIdentity(contextId, 'GUEST', { accessToken: guest.accessToken, contextId, credential })
}

export function isSandboxIdentityCurrent(identity: SandboxIdentity): boolean {
  const now = getSandboxIdentity()
  const before = snapshots.get(identity)
  const after = now && snapshots.get(now)
  return (
    now?.accountReference === identity.accountReference &&
    now.kind === identity.kind &&
    now.revision === identity.revision &&
    before?.accessToken === after?.accessToken &&
    before?.contextId === after?.contextId &&
    before?.credential === after?.credential
  )
}

export function getSandboxBearer(identity: SandboxIdentity): string {
  assertSandboxIdentityCurrent(identity)
  return `Bearer ${snapshots.get(identity)?.accessToken}`
}

export function assertSandboxIdentityCurrent(identity: SandboxIdentity): void {
  if (!isSandboxIdentityCurrent(identity)) throw new Error('数字使用身份或环境已变化，请回原身份核对')
}

/** Of the account, else of a guest who has bought something; empty for everybody else. */
export const getPurchaseAccessToken = (): string =>
  getAccessToken() || (getProductionGuestSession()?.accessToken ?? '')

export const hasPurchaseIdentity = (): boolean =>
  getSandboxIdentity() !== undefined || getPurchaseAccessToken() !== ''

/** Whom purchases belong to; empty when there is nobody. */
export function getAccountReference(): string {
  const sandbox = getSandboxIdentity()
  if (sandbox) return sandbox.accountReference
  return getAccessToken() ? getCurrentUserId() : (getProductionGuestSession()?.userId ?? '')
}

export const getLedgerScope = (): LedgerScope => (getSandboxIdentity() ? 'SANDBOX' : 'PRODUCTION')

/** Tells purchase journals apart; empty when nobody can buy. */
export function getPurchaseIdentityKey(): string {
  const reference = getAccountReference()
  if (!reference || !hasPurchaseIdentity()) return ''
  return `${getLedgerScope()}:${getAccountRevision()}:${reference}`
}

export interface DeliveredPurchase {
  accountReference?: string
  environment?: string
  ledgerScope?: string
}

const ledgers: Partial<Record<string, LedgerScope>> = { Sandbox: 'SANDBOX', Production: 'PRODUCTION' }

/** After a purchase has been delivered: from now on the buyer uses it where it was made. */
export function recordDigitalUseScope({
  accountReference,
  environment = '',
  ledgerScope,
}: DeliveredPurchase): void {
  const isAccount = getAccessToken() !== ''
  const guest = isAccount ? undefined : Object(readGuestPurchaseRecord())
  const reference = isAccount ? getCurrentUserId() : guest.contextId
  const ledger = ledgers[environment]
  if (!isUuid(reference) || reference !== accountReference || !ledger || ledger !== ledgerScope)
    throw new Error('原购买使用账本与当前身份不符')

  if (guest) {
    if (toGuestSession(guest.session, reference)?.ledgerScope !== ledger)
      throw new Error('原游客使用凭据仍待恢复')
    return
  }
  const record: DigitalUseScopeRecord = {
    accountReference: reference,
    revision: getAccountRevision(),
    ledgerScope: ledger,
  }
  try {
    storage.setVerified(scopeKey, record)
  } catch {
    throw new Error('购买已交付，使用环境尚待保存；请核对原购买结果')
  }
}

/** Where a client reads a report that a practitioner has shared. */
export function buildSharedReportPath(token: string, isSandbox: boolean): string {
  if (isSandbox && !/^[\w-]{20,256}$/.test(token)) throw new Error('报告分享凭据不完整')
  return (isSandbox ? '/apple-iap/sandbox' : '') + path`/practitioner/reports/shared/${token}`
}
