import { getNativeExtensions, provideNativeExtensions } from './extensions'
import type { RtcListener } from './rtcPlugin'

/** Plays the real-time plugin: it enters every room and carries no sound. Tests read the result, and answer in its place. */
export function installFakeRtc({ entersByItself = true } = {}) {
  const listeners = new Map<RtcListener, string>()
  const fake = {
    roomId: '',
    isMicrophoneOpen: false,
    raise(event: string, ...data: unknown[]) {
      for (const [listener, name] of [...listeners]) if (name === event) listener({ data })
    },
  }
  provideNativeExtensions({
    ...getNativeExtensions(),
    'TRTCCloudUniPlugin-TRTCCloudImpl': {
      sharedInstance() {},
      destroySharedInstance() {},
      enterRoom({ strRoomId }) {
        fake.roomId = strRoomId
        if (entersByItself) setTimeout(() => fake.raise('onEnterRoom', 1))
      },
      exitRoom: () => (fake.roomId = ''),
      startLocalAudio: () => (fake.isMicrophoneOpen = true),
      stopLocalAudio: () => (fake.isMicrophoneOpen = false),
    },
    globalEvent: {
      addEventListener: (name, listener) => listeners.set(listener, name),
      removeEventListener: (_, listener) => listeners.delete(listener),
    },
  })
  return fake
}
