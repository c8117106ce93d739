import { type Sent, toNumber } from '@/core/server/sent'

export type SentUrls = Sent<{
  pushUrl: string
  serverUrl: string
  streamKey: string
  ingestMode: string
}>

export type SentStatus = Sent<{
  status: string
  roomStatus: string
  lastEventAt: string
  durationSeconds: number
  metrics: Sent<{ fps: number; bitrate: number }>
}>

/** Where a room's encoder is to send, and what arrives from it. The key goes into no log and no analytics event. */
export interface ObsStreamState {
  serverUrl: string
  streamKey: string
  status: 'online' | 'offline'
  roomStatus: string
  lastEventAt?: string
  /** Seconds since the encoder connected. */
  duration: number
  fps?: number
  bitrate?: number
  /** "TRTC_RTMP": the encoder enters the same real-time room as the guests. */
  ingestMode: 'TRTC_RTMP' | 'CSS_RTMP'
}

/** For a server that sends the two only as one address. */
function splitPushUrl(pushUrl: string, roomId: string): [serverUrl: string, streamKey: string] {
  const folder = pushUrl.indexOf('/push/')
  const cut = folder >= 0 ? folder + '/push/'.length : pushUrl.indexOf(`room_${roomId}`)
  return cut < 0 ? ['', ''] : [pushUrl.slice(0, cut), pushUrl.slice(cut)]
}

const toMetric = (sent: unknown) => (Number.isFinite(Number(sent)) ? Number(sent) : undefined)

export function toObsStreamState(roomId: string, urls: SentUrls, stream: SentStatus): ObsStreamState {
  const [serverUrl, streamKey] = splitPushUrl(urls.pushUrl ?? '', roomId)
  return {
    serverUrl: urls.serverUrl || serverUrl,
    streamKey: urls.streamKey || streamKey,
    status: stream.status === 'online' ? 'online' : 'offline',
    roomStatus: stream.roomStatus ?? '',
    lastEventAt: stream.lastEventAt || undefined,
    duration: toNumber(stream.durationSeconds),
    fps: toMetric(stream.metrics?.fps),
    bitrate: toMetric(stream.metrics?.bitrate),
    ingestMode: urls.ingestMode === 'TRTC_RTMP' ? 'TRTC_RTMP' : 'CSS_RTMP',
  }
}

/** ready → connected → living ⇄ interrupted → ended */
export type ObsFlowPhase = 'ready' | 'connected' | 'living' | 'interrupted' | 'ended'

export function obsFlowPhase({ roomStatus, status }: ObsStreamState): ObsFlowPhase {
  if (['ENDED', 'REPLAY', 'CANCELLED'].includes(roomStatus)) return 'ended'
  if (roomStatus === 'LIVING') return status === 'online' ? 'living' : 'interrupted'
  return status === 'online' ? 'connected' : 'ready'
}
