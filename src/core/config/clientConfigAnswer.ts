import { isRecord } from '@/core/server/isRecord'
import {
  apiOrigin,
  applicationId,
  channelId,
  clientKey,
  prereleaseApiHost,
  productionApiHost,
} from './buildSettings'
import { defaultPresentation, type PresentationConfig, validatePresentation } from './presentationConfig'

const environments = ['development', 'staging', 'production'] as const
export type ClientEnvironment = (typeof environments)[number]

const operationStates = ['UNOPENED', 'OPEN', 'MAINTENANCE', 'READ_ONLY'] as const
export type OperationState = (typeof operationStates)[number]

/** What the server lets the app offer at the moment. */
export interface ClientConfigSnapshot {
  schemaVersion: 1
  revision: string
  generatedAt: string
  /** How long features and operations may be relied on. */
  cacheTtlSeconds: number
  environment: ClientEnvironment
  features: Record<string, boolean>
  ui: {
    presentation: PresentationConfig
    /** After how many small cards the home feed shows a big one. */
    home: { bigCardInterval: number }
    /** The colour classes of the agents' categories. */
    agentCard: { categoryColors: Record<string, string> }
  }
  maintenance: { enabled: boolean }
  operations: Record<string, OperationState>
}

export const defaultFeatureFlags: Readonly<Record<string, boolean>> = {
  client_wechat_app_login: false,
  client_live_module: false,
  client_shop_books_category: false,
  client_mini_classics_module: false,
  client_mini_audiobook_module: false,
  client_mini_virtual_purchase: false,
  live_start: false,
  member_purchase: false,
  merchant_onboarding: false,
  shop_checkout: false,
}

export const defaultUiConfig: ClientConfigSnapshot['ui'] = {
  presentation: defaultPresentation,
  home: { bigCardInterval: 6 },
  agentCard: {
    categoryColors: {
      文案生成: 'g-copy',
      分析报告: 'g-analyze',
      古籍查询: 'g-classic',
      办公效率: 'g-office',
    },
  },
}

/** The pre-release host is asked for first: its name contains the other one. */
export function findEnvironment(origin: string, prerelease: string, production: string): ClientEnvironment {
  const isAt = (host: string) => host !== '' && origin.toLowerCase().includes(host.toLowerCase())
  if (isAt(prerelease)) return 'staging'
  return isAt(production) ? 'production' : 'development'
}

export const clientEnvironment = findEnvironment(apiOrigin, prereleaseApiHost, productionApiHost)

export const builtinClientConfig = (): ClientConfigSnapshot => ({
  schemaVersion: 1,
  revision: 'builtin-v1',
  generatedAt: '',
  cacheTtlSeconds: 60,
  environment: clientEnvironment,
  features: { ...defaultFeatureFlags },
  ui: defaultUiConfig,
  maintenance: { enabled: false },
  operations: {},
})

export const thisBuild = { environment: clientEnvironment, applicationId, channelId, clientKey }

/** Undefined when the answer is not meant for this build, or not a configuration at all. */
export function validateClientConfig(answer: unknown, build = thisBuild): ClientConfigSnapshot | undefined {
  if (!isRecord(answer) || answer.schemaVersion !== 1) return
  const environment = environments.find((name) => name === answer.environment)
  if (!environment || (build.environment !== 'development' && build.environment !== environment)) return
  const scope = recordIn(answer.scope)
  const isInScope = scope.applicationId === build.applicationId && scope.channelId === build.channelId
  if (build.clientKey && !isInScope) return

  const { revision, generatedAt } = answer
  const ui = recordIn(answer.ui)
  return {
    schemaVersion: 1,
    revision: typeof revision === 'string' && /^[A-Za-z0-9-]{1,64}$/.test(revision) ? revision : 'unknown',
    generatedAt: typeof generatedAt === 'string' ? generatedAt : '',
    cacheTtlSeconds: clamp(answer.cacheTtlSeconds, 60, 30, 3600),
    environment,
    features: {
      ...defaultFeatureFlags,
      ...pick(answer.features, isKey, (value): value is boolean => typeof value === 'boolean'),
    },
    ui: {
      presentation: validatePresentation(ui.presentation),
      home: { bigCardInterval: clamp(recordIn(ui.home).bigCardInterval, 6, 1, 30) },
      agentCard: { categoryColors: readCategoryColors(recordIn(ui.agentCard).categoryColors) },
    },
    maintenance: { enabled: recordIn(answer.maintenance).enabled === true },
    operations: pick(answer.operations, isKey, (value): value is OperationState =>
      operationStates.includes(value as OperationState),
    ),
  }
}

const recordIn = (value: unknown) => (isRecord(value) ? value : {})
const isKey = (name: string) => /^[a-z][a-z0-9._-]{1,63}$/.test(name)

/** The members of a record that are as they should be. */
function pick<T>(
  value: unknown,
  isName: (name: string) => boolean,
  isValue: (value: unknown) => value is T,
): Record<string, T> {
  const members = Object.entries(recordIn(value))
  return Object.fromEntries(
    members.filter((member): member is [string, T] => isName(member[0]) && isValue(member[1])),
  )
}

function readCategoryColors(value: unknown): Record<string, string> {
  const first = Object.fromEntries(Object.entries(recordIn(value)).slice(0, 50))
  const isClass = (name: unknown): name is string =>
    typeof name === 'string' && /^g-[a-z0-9-]{1,32}$/.test(name)
  return {
    ...defaultUiConfig.agentCard.categoryColors,
    ...pick(first, (category) => category.length <= 40, isClass),
  }
}

/** A whole number within the bounds; numbers may come as text. */
function clamp(value: unknown, fallback: number, min: number, max: number): number {
  const number = Number(value)
  return Number.isFinite(number) ? Math.min(max, Math.max(min, Math.round(number))) : fallback
}
