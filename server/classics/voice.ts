import startEngine from '@echogarden/espeak-ng-emscripten'
import { spellForVoice } from './readings'

const samplesPerSecond = 22_050

const voice = new (await startEngine()).eSpeakNGWorker()
voice.set_voice('cmn-latn-pinyin')
voice.set_range(100) // wide enough to tell the four tones apart

/** Mono, 16 bits. */
function toWav(sound: Buffer) {
  const header = Buffer.alloc(44)
  header.write('RIFF')
  header.writeUInt32LE(36 + sound.length, 4)
  header.write('WAVEfmt ', 8)
  header.writeUInt32LE(16, 16)
  header.writeUInt16LE(1, 20)
  header.writeUInt16LE(1, 22)
  header.writeUInt32LE(samplesPerSecond, 24)
  header.writeUInt32LE(samplesPerSecond * 2, 28)
  header.writeUInt16LE(2, 32)
  header.writeUInt16LE(16, 34)
  header.write('data', 36)
  header.writeUInt32LE(sound.length, 40)
  return new Uint8Array(Buffer.concat([header, sound]))
}

/** A WAV file. A text with nothing to say, such as a lone quotation mark, is a short silence that still plays. */
export function speak(text: string, speed: number) {
  const parts: Uint8Array[] = [new Uint8Array(samplesPerSecond / 25)]
  voice.set_rate(Math.round(150 * speed))
  voice.synthesize(spellForVoice(text), (samples) => void parts.push(new Uint8Array(samples.slice().buffer)))
  return toWav(Buffer.concat(parts))
}
