import type { LivePlayUrl } from '@/content/live/getPlayUrl'
import type { WatchedRoom } from '@/live/service/watchRecords'
import { alert } from '@/platform/dialogs'
import { mostRecoveries } from './usePlayback'

const qualityNames: Partial<Record<string, string>> = { uhd: '超清', hd: '高清' }

/** None for the basic one. */
export const nameQuality = ({ quality }: WatchedRoom) => qualityNames[quality]

export function showPlaybackInfo(
  room: WatchedRoom,
  { playUrl, retryCount }: { playUrl?: LivePlayUrl; retryCount: number },
  isOnSeat: boolean,
): void {
  const stream = playUrl?.streamMode === 'MIXED' ? '多人云端合流' : '主播原始直播流'
  const lines = [
    `当前画质：${nameQuality(room) ?? '标清'}`,
    `当前链路：${isOnSeat ? 'TRTC 低延时连麦' : stream}`,
    `在线观众：${room.viewerCount || '主播未展示'}`,
    `本次自动恢复：${retryCount}/${mostRecoveries}`,
    '播放方式：进入即自动播放',
  ]
  void alert({ title: '播放信息', message: lines.join('\n') })
}
