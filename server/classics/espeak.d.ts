declare module '@echogarden/espeak-ng-emscripten' {
  interface Voice {
    set_voice(name: string): void
    set_range(range: number): void
    set_rate(wordsPerMinute: number): void
    synthesize(text: string, onSound: (samples: Int16Array) => void): void
  }
  export default function startEngine(): Promise<{ eSpeakNGWorker: new () => Voice }>
}
