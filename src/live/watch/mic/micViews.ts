import type { GuestSeat, MicState } from './useGuestSeat'

export const nameMode = ({ micMediaMode }: GuestSeat['state']) => (micMediaMode === 'VIDEO' ? '视频' : '语音')

/** What the sheet says in each state. */
export function describeMic(state: GuestSeat['state']) {
  const isVideo = state.micMediaMode === 'VIDEO'
  const connecting = ['✓', '主播已同意', state.micError || '正在建立安全语音链路…']
  const views: Record<MicState, string[]> = {
    idle: ['连', '申请与主播连麦', '选择语音或视频；主播同意后才会开启对应设备和低延时链路。'],
    requesting: ['…', '等待主播同意', '申请已送达；主播可在直播间或控制台接受。'],
    invited: [
      '邀',
      `主播邀请你${nameMode(state)}连麦`,
      isVideo
        ? '接受后才会申请摄像头与麦克风权限；你可以随时静音或退出。'
        : '接受后才会申请麦克风权限；你可以随时静音或退出。',
    ],
    preflight: [
      '检',
      '加入前设备检查',
      isVideo
        ? '右上角是仅本机可见的摄像头预览；确认后才会进入直播。'
        : '麦克风权限已确认；你可以选择静音加入。',
    ],
    connecting,
    connected: connecting,
    error: ['!', '连麦未建立', state.micError],
  }
  const [mark, title, detail] = views[state.micState]
  return { mark, title, detail }
}

/** In per cent of the screen. One picture fills it; of several the host's has the top, and the guests share the rest. */
export function placeView(position: number, count: number) {
  if (position === 0) return { left: 0, top: 0, width: 100, height: count > 1 ? 60 : 100 }
  const guests = count - 1
  const columns = guests === 1 ? 1 : guests <= 4 ? 2 : 3
  const [width, height] = [100 / columns, 40 / Math.ceil(guests / columns)]
  const [column, row] = [(position - 1) % columns, Math.floor((position - 1) / columns)]
  return { left: column * width, top: 60 + row * height, width, height }
}
