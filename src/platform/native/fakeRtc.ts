import { getNativeExtensions, provideNativeExtensions } from './extensions'
import { createRtcEvents, type DeniedPermissions } from './rtcPlugin'

/** Plays the real-time plugin for tests: it enters every room and carries nothing. They read the result, and answer in its place. */
export function installFakeRtc({ entersByItself = true } = {}) {
  const { events, raise } = createRtcEvents()
  const untouched = { isAudioMuted: false, isVideoMuted: false, isFrontCamera: true }
  const fake = {
    ...untouched,
    roomId: '',
    isMicrophoneOpen: false,
    /** Empty while the camera is shut. */
    previewViewId: '',
    /** The id of each view, by whom it shows. */
    remoteViews: new Map<string, string>(),
    /** How the person answers when asked for camera and microphone; none grants them. */
    denial: undefined as keyof DeniedPermissions | undefined,
    raise,
  }
  provideNativeExtensions({
    ...getNativeExtensions(),
    'TRTCCloudUniPlugin-TRTCCloudImpl': {
      sharedInstance() {},
      destroySharedInstance: () => Object.assign(fake, untouched),
      enterRoom({ strRoomId }) {
        fake.roomId = strRoomId
        if (entersByItself) setTimeout(() => raise('onEnterRoom', 1))
      },
      exitRoom: () => (fake.roomId = ''),
      startLocalAudio: () => (fake.isMicrophoneOpen = true),
      stopLocalAudio: () => (fake.isMicrophoneOpen = false),
      muteLocalAudio: (mute) => (fake.isAudioMuted = mute),
      startLocalPreview: ({ userId, isFrontCamera }) =>
        Object.assign(fake, { previewViewId: userId, isFrontCamera }),
      stopLocalPreview: () => (fake.previewViewId = ''),
      switchCamera: (isFront) => (fake.isFrontCamera = isFront),
      muteLocalVideo: ({ mute }) => (fake.isVideoMuted = mute),
      startRemoteView: ({ userId, viewId }) => fake.remoteViews.set(userId, viewId),
      stopRemoteView: ({ userId }) => fake.remoteViews.delete(userId),
    },
    globalEvent: events,
    requestPermissions: async (permissions) => ({
      deniedAlways: fake.denial === 'deniedAlways' ? permissions : [],
      deniedPresent: fake.denial === 'deniedPresent' ? permissions : [],
    }),
  })
  return fake
}
