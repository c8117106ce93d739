import { getNativeExtensions, provideNativeExtensions } from '@/platform/native/extensions'
import { createRtcEvents, type RaiseRtcEvent, type RtcPlugin } from '@/platform/native/rtcPlugin'
import { canBroadcast, startBroadcast } from './broadcast'
import { enterBrowserRoom } from './browserRoom'
import { createDevice, requestPermissions } from './devices'
import { createTrackPlayer, type TrackPlayer } from './trackPlayer'

function createBrowserRtc(serviceUrl: string, raise: RaiseRtcEvent): RtcPlugin {
  const reportFailure = ({ name }: Error) => raise('onError', name)
  const [camera, microphone] = [createDevice(route, reportFailure), createDevice(route, reportFailure)]
  const preview = createTrackPlayer('video')
  const remoteViews = new Map<string, TrackPlayer>()
  let room: ReturnType<typeof enterBrowserRoom> | undefined
  let facesFront = true
  let broadcast: ReturnType<typeof startBroadcast> | undefined

  const getOwnTracks = () => ({ audio: microphone.track, video: camera.track })

  /** Leads each track to wherever it is wanted now. */
  function route() {
    const peers = room?.listPeers() ?? []
    preview.play(camera.track)
    for (const peer of peers) {
      peer.send(getOwnTracks())
      remoteViews.get(peer.userId)?.play(peer.received.video)
    }
    const guests = peers.map((peer) => (peer.hasVideo() ? peer.received : { audio: peer.received.audio }))
    broadcast?.mix(getOwnTracks(), guests)
  }

  function openCamera(isFront: boolean) {
    facesFront = isFront
    preview.element.style.transform = isFront ? 'scaleX(-1)' : ''
    camera.open({ video: { facingMode: isFront ? 'user' : 'environment', frameRate: 25 } })
  }

  function exitRoom() {
    broadcast?.stop()
    room?.leave()
    broadcast = room = undefined
  }

  return {
    sharedInstance() {},
    destroySharedInstance() {
      for (const device of [camera, microphone]) {
        device.close()
        device.mute(false)
      }
    },
    enterRoom({ userSig, streamId }) {
      exitRoom()
      if (streamId && !canBroadcast()) return raise('onError', 'NotSupportedError')
      const access = { serviceUrl, signature: userSig }
      room = enterBrowserRoom(access, { getOwnTracks, raise, onChange: route })
      if (streamId) broadcast = startBroadcast(access)
    },
    exitRoom,
    startLocalAudio: () => microphone.open({ audio: true }),
    stopLocalAudio: microphone.close,
    muteLocalAudio: microphone.mute,
    startLocalPreview({ isFrontCamera, userId: viewId }) {
      preview.showIn(viewId)
      openCamera(isFrontCamera)
    },
    stopLocalPreview() {
      camera.close()
      preview.remove()
    },
    switchCamera(isFront) {
      if (isFront !== facesFront) openCamera(isFront)
    },
    muteLocalVideo: ({ mute }) => camera.mute(mute),
    startRemoteView({ userId, viewId }) {
      const view = remoteViews.get(userId) ?? createTrackPlayer('video')
      remoteViews.set(userId, view)
      view.showIn(viewId)
      route()
    },
    stopRemoteView({ userId }) {
      remoteViews.get(userId)?.remove()
      remoteViews.delete(userId)
    },
  }
}

/** Puts the browser's own camera, microphone and connections in the plugin's place. The stand-in server is its service. */
export function installBrowserRtc(): void {
  const { events, raise } = createRtcEvents()
  const serviceUrl = `${import.meta.env.VITE_API_ORIGIN ?? ''}/api/v1/dev/rtc`
  provideNativeExtensions({
    ...getNativeExtensions(),
    'TRTCCloudUniPlugin-TRTCCloudImpl': createBrowserRtc(serviceUrl, raise),
    globalEvent: events,
    requestPermissions,
  })
}
