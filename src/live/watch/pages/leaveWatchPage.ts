import { goBackOr, relaunchPage } from '@/core/navigation/navigation'

const plaza = '/pkg-live/plaza/index'

/** Only a page of our own; anything else is none. */
export function readReturnRoute(given = ''): string {
  const route = given.trim()
  return /^\/(?!\/)[^\\]*$/.test(route) ? route : ''
}

export function leaveWatchPage(returnRoute: string): void {
  if (returnRoute) void relaunchPage(returnRoute, plaza)
  else goBackOr(plaza)
}
