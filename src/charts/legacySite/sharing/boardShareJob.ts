/** A screenshot on its way to the page that adds the download code. It lies in memory only, and for five minutes. */
interface BoardShareJob {
  id: string
  picture: Blob
  timer: ReturnType<typeof setTimeout>
}

let job: BoardShareJob | undefined

function dropJob(): void {
  clearTimeout(job?.timer)
  job = undefined
}

export function registerBoardShareJob(picture: Blob): string {
  dropJob()
  const id = Date.now().toString(36) + Math.random().toString(36).slice(2, 14)
  job = { id, picture, timer: setTimeout(dropJob, 300_000) }
  return id
}

/** Works once. */
export function takeBoardShareJob(id?: string): Blob | undefined {
  if (!job || job.id !== id) return undefined
  const { picture } = job
  dropJob()
  return picture
}
