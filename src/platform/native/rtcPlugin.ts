export interface RtcRoomEntry {
  sdkAppId: number
  userId: string
  userSig: string
  strRoomId: string
  privateMapKey: string
  /** Only of a host: what they send goes out to the viewers as this stream. */
  streamId?: string
  role: number
  appScene: number
}

/**
 * Carries pictures and voices between a host and the guests. Its calls answer nothing: what comes of them is an event.
 * A view is the element of that id, and must be in the document by then.
 */
export interface RtcPlugin {
  sharedInstance(): void
  destroySharedInstance(): void
  /** Is followed by "onEnterRoom", with a number above 0 when it has worked, or by "onError" with a code. */
  enterRoom(entry: RtcRoomEntry): void
  exitRoom(): void
  startLocalAudio(quality: number): void
  stopLocalAudio(): void
  muteLocalAudio(mute: boolean): void
  /** What the plugin calls `userId` here is the id of the view. */
  startLocalPreview(preview: { isFrontCamera: boolean; userId: string }): void
  stopLocalPreview(): void
  switchCamera(isFront: boolean): void
  muteLocalVideo(change: { streamType: number; mute: boolean }): void
  startRemoteView(view: { userId: string; streamType: number; viewId: string }): void
  stopRemoteView(view: { userId: string; streamType: number }): void
}

export type RtcEventName =
  | 'onEnterRoom'
  | 'onError'
  | 'onConnectionLost'
  | 'onTryToReconnect'
  | 'onConnectionRecovery'
  | 'onRemoteUserLeaveRoom'
  | 'onUserVideoAvailable'

/** `data` is the list of the event's arguments. */
export type RtcListener = (event?: { data?: unknown }) => void

export interface RtcEventModule {
  addEventListener(name: RtcEventName, listener: RtcListener): void
  removeEventListener(name: RtcEventName, listener: RtcListener): void
}

export type RaiseRtcEvent = (name: RtcEventName, ...data: unknown[]) => void

/** For whatever takes the plugin's place. */
export function createRtcEvents(): { events: RtcEventModule; raise: RaiseRtcEvent } {
  const listeners = new Map<RtcListener, RtcEventName>()
  return {
    events: {
      addEventListener: (name, listener) => listeners.set(listener, name),
      removeEventListener: (_, listener) => listeners.delete(listener),
    },
    raise(event, ...data) {
      for (const [listener, name] of [...listeners]) if (name === event) listener({ data })
    },
  }
}

export const cameraPermission = 'android.permission.CAMERA'
export const microphonePermission = 'android.permission.RECORD_AUDIO'

export interface DeniedPermissions {
  /** The system will not ask for these again. */
  deniedAlways: string[]
  deniedPresent: string[]
}
