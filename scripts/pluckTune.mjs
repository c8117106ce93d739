/** A plucked string that wanders through the five tones, from the note `first` of its tune on. */
export function pluckTune(rate, seconds, first = 0) {
  const tones = [131, 147, 175, 196, 220, 262, 294, 349]
  const tune = [2, 4, 5, 4, 3, 2, 1, 2, 5, 6, 7, 6, 5, 4, 3, 4, 2, 1, 0, 2]
  const sound = new Float32Array(rate * seconds)
  let start = 0.3
  for (let note = first; start < seconds - 4; note++) {
    const pitch = tones[tune[note % tune.length]]
    for (let sample = 0; sample < rate * 4; sample++) {
      const time = sample / rate
      for (let partial = 1; partial <= 6; partial++) {
        const strength = (0.22 / partial) * Math.min(1, time * 200) * Math.exp(-time * (1 + partial * 0.5))
        sound[Math.round(start * rate) + sample] += strength * Math.sin(2 * Math.PI * pitch * partial * time)
      }
    }
    start += note % 4 === 3 ? 2.6 : 1.1
  }
  return sound
}
