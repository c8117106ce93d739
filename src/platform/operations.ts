/** What the phone does for the app and should not be torn from it half-way. */
export type Operation = 'payment' | 'upload' | 'recording'
type Observer = (operation: Operation) => () => void

const observers = new Set<Observer>()

/** Hears of each operation when it begins; the function it returns is called when the operation is over. */
export function observeOperations(observer: Observer): void {
  observers.add(observer)
}

/** For the parts of the platform that run such an operation. Call the result when it is over, whatever its outcome. */
export function beginOperation(operation: Operation): () => void {
  const ends = [...observers].map((observer) => observer(operation))
  return () => {
    for (const end of ends.splice(0)) end()
  }
}
