import type { LiveReplayItem } from '@/live/service/browseRecords'

/** By title, host or category, in any letter case. A blank text keeps all. */
export function searchReplays<Replay extends Pick<LiveReplayItem, 'title' | 'hostName' | 'category'>>(
  replays: Replay[],
  text: string,
): Replay[] {
  const wanted = text.trim().toLowerCase()
  return replays.filter(({ title, hostName, category }) =>
    [title, hostName, category].some((field) => (field ?? '').toLowerCase().includes(wanted)),
  )
}
