import type { Tracks } from './peer'
import { layOutTiles, type Tile } from './tileLayout'
import { createTrackPlayer, type TrackPlayer } from './trackPlayer'

const [width, height] = [360, 640]
const framesPerSecond = 25

/** Fills the tile, and cuts off what does not fit. */
function drawCamera(pen: CanvasRenderingContext2D, camera: HTMLVideoElement, tile: Tile) {
  const [across, down] = [tile.width * width, tile.height * height]
  const scale = Math.min(camera.videoWidth / across, camera.videoHeight / down)
  const [left, top] = [(camera.videoWidth - across * scale) / 2, (camera.videoHeight - down * scale) / 2]
  pen.drawImage(
    camera,
    left,
    top,
    across * scale,
    down * scale,
    tile.left * width,
    tile.top * height,
    across,
    down,
  )
}

function drawPause(pen: CanvasRenderingContext2D, tile: Tile) {
  Object.assign(pen, { fillStyle: '#e6d7ba', font: '20px serif', textAlign: 'center' })
  pen.fillText('画面暂歇，请稍候', width / 2, (tile.height * height) / 2)
}

/** Makes one picture and one sound of the host and the guests. Its tracks stay the same, which a recorder needs. */
export function createMixer() {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const pen = canvas.getContext('2d', { alpha: false })!
  const sound = new AudioContext()
  const output = sound.createMediaStreamDestination()
  const voices = new Map<MediaStreamTrack, AudioNode>()
  /** The host's is the first. */
  const cameras: TrackPlayer[] = []
  let isPaused = false

  // Without any source, no sound would flow, and the recorder would wait for it.
  const silence = new ConstantSourceNode(sound, { offset: 0 })
  silence.connect(output)
  silence.start()

  function draw() {
    pen.fillStyle = '#1e1610'
    pen.fillRect(0, 0, width, height)
    for (const [index, tile] of layOutTiles(Math.max(cameras.length - 1, 0)).entries()) {
      if (index === 0 && isPaused) drawPause(pen, tile)
      else if (cameras[index]?.element.videoWidth) drawCamera(pen, cameras[index].element, tile)
    }
  }
  // Animation frames stop in a hidden tab; a timer goes on.
  const timer = setInterval(draw, 1000 / framesPerSecond)

  function show(pictures: Tracks['video'][]) {
    for (const camera of cameras.splice(pictures.length)) camera.remove()
    for (const [index, track] of pictures.entries()) {
      cameras[index] ??= createTrackPlayer('video')
      cameras[index].play(track)
    }
  }

  function hear(tracks: MediaStreamTrack[]) {
    for (const [track, voice] of voices) {
      if (tracks.includes(track)) continue
      voice.disconnect()
      voices.delete(track)
    }
    for (const track of tracks.filter((one) => !voices.has(one))) {
      const voice = sound.createMediaStreamSource(new MediaStream([track]))
      voice.connect(output)
      voices.set(track, voice)
    }
    if (sound.state === 'suspended') sound.resume().catch(() => {})
  }

  const mixed = new MediaStream([...canvas.captureStream().getTracks(), ...output.stream.getTracks()])
  return {
    mixed,
    mix(host: Tracks, guests: Tracks[]): void {
      isPaused = host.video?.enabled === false
      show([host.video, ...guests.flatMap(({ video }) => video ?? [])])
      hear([host, ...guests].flatMap(({ audio }) => audio ?? []))
    },
    close(): void {
      clearInterval(timer)
      show([])
      for (const track of mixed.getTracks()) track.stop()
      void sound.close()
    },
  }
}
