import { cameraPermission, type DeniedPermissions } from '@/platform/native/rtcPlugin'

/** A browser asks the person only when a device is opened, so it is opened for a moment. */
export async function requestPermissions(permissions: string[]): Promise<DeniedPermissions> {
  const video = permissions.includes(cameraPermission)
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true, video })
    for (const track of stream.getTracks()) track.stop()
    return { deniedAlways: [], deniedPresent: [] }
  } catch (error) {
    if ((error as Error).name !== 'NotAllowedError') throw error
    const names: PermissionName[] = video ? ['camera', 'microphone'] : ['microphone']
    const answers = await Promise.all(names.map((name) => navigator.permissions.query({ name })))
    return answers.some(({ state }) => state === 'denied')
      ? { deniedAlways: permissions, deniedPresent: [] }
      : { deniedAlways: [], deniedPresent: permissions }
  }
}

/** A camera or a microphone. One that opens after it was closed is shut at once. */
export function createDevice(onChange: () => void, onFailure: (error: Error) => void) {
  let opening: Promise<MediaStream> | undefined

  function replace(track?: MediaStreamTrack) {
    device.track?.stop()
    device.track = track
    device.mute(device.isMuted)
  }

  const device = {
    track: undefined as MediaStreamTrack | undefined,
    isMuted: false,
    open(constraints: MediaStreamConstraints): void {
      device.track?.stop() // a phone runs one camera at a time
      const mine = navigator.mediaDevices.getUserMedia(constraints)
      opening = mine
      mine.then(
        (stream) => {
          const [track] = stream.getTracks()
          if (opening === mine) replace(track)
          else track.stop()
        },
        (error) => opening === mine && onFailure(error),
      )
    },
    close(): void {
      opening = undefined
      replace()
    },
    mute(isMuted: boolean): void {
      device.isMuted = isMuted
      if (device.track) device.track.enabled = !isMuted
      onChange()
    },
  }
  return device
}
