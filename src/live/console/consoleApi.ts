import { path } from '@/core/server/path'
import { putJson } from '@/core/server/requestClient'
import { liveApi } from '@/live/service/liveApi'
import { readRoom } from '@/live/service/readRoom'
import { minutesLeft } from '@/live/studio/quality'

export const consoleApi = {
  /** `minutes` are those left of the live's quality; none for the free one, or when they cannot be learned. */
  async fetchDesk(roomId: string) {
    const [data, quota] = await Promise.all([
      liveApi.getConsoleData(roomId),
      liveApi.getQuota().catch(() => undefined),
    ])
    return {
      ...data,
      minutes: quota && data.quality !== 'basic' ? minutesLeft(quota, data.quality) : undefined,
    }
  },

  /** False, too, when that cannot be learned. */
  hasEnded: (roomId: string) =>
    readRoom(roomId).then(
      ({ status }) => status === 'ENDED' || status === 'REPLAY',
      () => false,
    ),

  /** Null stops presenting. */
  featureProduct: (roomId: string, productId: string | null) =>
    putJson<void>(path`/live/rooms/${roomId}/featured-product`, { productId }),
}
