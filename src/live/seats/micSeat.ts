export type MediaMode = 'AUDIO' | 'VIDEO'

export const seatPositions = [1, 2, 3, 4, 5, 6]

/** What a host does with a seat. An invitation is withdrawn with "REJECT". */
export const seatActions = ['ACCEPT', 'REJECT', 'MUTE', 'UNMUTE', 'KICK'] as const
export type SeatAction = (typeof seatActions)[number]

/** One of the six places from which a guest talks with the host. */
export interface MicSeat {
  id: string
  userId: string
  /** The same person in the real-time room. */
  trtcUserId: string
  nickname: string
  position: number
  mediaMode: MediaMode
  status: 'PENDING' | 'OCCUPIED' | 'MUTED'
  /** "INVITE" when the host has asked, and the guest is to answer; anything else the other way round. */
  source: string
}

export const isConnected = ({ status }: MicSeat) => status === 'OCCUPIED' || status === 'MUTED'

/** What the picture of somebody in the real-time room is labelled with. */
export function nameOfGuest(seats: MicSeat[], trtcUserId: string): string {
  const seat = seats.find((one) => one.trtcUserId === trtcUserId)
  return seat?.nickname || `连麦嘉宾 ${seat?.position ?? ''}`.trim()
}

/** Lets the caller into the real-time room. It goes into no log and no analytics event. */
export interface RtcConfig {
  sdkAppId: number
  userId: string
  userSig: string
  strRoomId: string
  privateMapKey: string
  /** Of what the host publishes. */
  streamId: string
  /** "HOST", or anything else for a guest. */
  role: string
  mediaMode: MediaMode
  canPublishVideo: boolean
  canPublishAudio: boolean
  hostTrtcUserId: string
  hostUserId: string
}

export interface HostReadyState {
  /** The host's stream reaches the viewers. */
  active: boolean
}
