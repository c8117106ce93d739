import { wait } from '@/core/page/wait'

/**
 * The lunar calendar for pages that are on the screen before it is needed. Starting the library and working out its
 * first year are too much for one task, so the caller goes on in the next one.
 */
export async function loadLunar() {
  const lunar = await import('./lunar')
  await wait(0)
  return lunar
}
