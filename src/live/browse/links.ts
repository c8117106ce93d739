import { roomAddress } from '@/content/live/roomAddress'
import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

export const openRoom = (id: string, status?: string) => navigate(roomAddress(id, status))

export function openReplay(id: string): void {
  if (id) openRoom(id, 'REPLAY')
}

export function openHost(hostId?: string): void {
  if (hostId) navigate(path`/pkg-circle/user/profile?id=${hostId}`)
}
