import startEngine from '@echogarden/espeak-ng-emscripten'
import { convert } from 'pinyin-pro'
import { findReadings, readGenerally } from './readings'
import { simplify } from './script'

const samplesPerSecond = 22_050

const voice = new (await startEngine()).eSpeakNGWorker()
voice.set_voice('cmn-latn-pinyin')
voice.set_range(100) // wide enough to tell the four tones apart

/** With tone numbers. Punctuation stays, since it makes the pauses; other signs go. */
export async function spellForVoice(text: string): Promise<string> {
  const [readings = readGenerally(text)] = await findReadings(text)
  const sounds = convert(readings, { format: 'symbolToNum' }).values()
  return simplify(text)
    .replace(/[^\p{sc=Han}，、；：。！？]/gu, '')
    .replace(/\p{sc=Han}/gu, (character) => `${character}${sounds.next().value} `)
    .replace(/不bu4(?= .[a-zü]+4)/g, 'bu2')
    .replace(/一yi1(?= [^曰以也焉而生为][a-zü]+(\d))/g, (_, next) => (next === '4' ? 'yi2' : 'yi4'))
    .replace(/[，、；：]/g, ', ')
    .replace(/[。！？]/g, '. ')
    .replace(/\p{sc=Han}/gu, '')
    .replaceAll('ü', 'v')
    .replaceAll('0', '5')
    .replace(/([jqx])iong/g, '$1i5 yong') // else the voice takes 凶 and 穷 for English
    .trim()
}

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
export async function speak(text: string, speed: number) {
  const spelled = await spellForVoice(text)
  const parts: Uint8Array[] = [new Uint8Array(samplesPerSecond / 25)]
  voice.set_rate(Math.round(150 * speed))
  voice.synthesize(spelled, (samples) => void parts.push(new Uint8Array(samples.slice().buffer)))
  return toWav(Buffer.concat(parts))
}
