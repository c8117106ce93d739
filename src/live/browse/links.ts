import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

export const openRoom = (id: string) => navigate(path`/live/${id}`)

export const openPreview = (id: string) => navigate(path`/pkg-live/preview/index?id=${id}`)

export function openReplay(id: string): void {
  if (id) navigate(path`/pkg-live/replay-detail/index?id=${id}`)
}

export function openHost(hostId?: string): void {
  if (hostId) navigate(path`/pkg-circle/user/profile?id=${hostId}`)
}
