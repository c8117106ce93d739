export interface RtcRoomEntry {
  sdkAppId: number
  userId: string
  userSig: string
  strRoomId: string
  privateMapKey: string
  role: number
  appScene: number
}

/** Carries the voices between a host and the guests. Its calls answer nothing: what comes of them is an event. */
export interface RtcPlugin {
  sharedInstance(): void
  destroySharedInstance(): void
  /** Is followed by "onEnterRoom", with a number above 0 when it has worked, or by "onError" with a code. */
  enterRoom(entry: RtcRoomEntry): void
  exitRoom(): void
  startLocalAudio(quality: number): void
  stopLocalAudio(): void
}

/** `data` is the list of the event's arguments. */
export type RtcListener = (event?: { data?: unknown }) => void

export interface RtcEventModule {
  addEventListener(name: string, listener: RtcListener): void
  removeEventListener(name: string, listener: RtcListener): void
}
