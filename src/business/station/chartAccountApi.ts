import { getJson } from '@/core/server/requestClient'

export interface ChartAccountLink {
  isLinked: boolean
  /** Where the person allows the link; empty unless that is what it waits for. */
  authorizationUrl: string
}

/** Whether the person's account at the old chart site may be used in stations. */
export async function getChartAccountLink(): Promise<ChartAccountLink> {
  const { state, authorizationUrl } = Object(await getJson('/legacy-paipan/station-sync/me'))
  // Any other kind of address could run a script in the app's name.
  const mayOpen = state === 'PENDING_AUTHORIZATION' && /^https?:\/\//i.test(authorizationUrl)
  return { isLinked: state === 'SYNCED', authorizationUrl: mayOpen ? authorizationUrl : '' }
}
