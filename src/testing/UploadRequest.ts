/** As much of XMLHttpRequest as an upload needs, by way of `fetch`, where the stand-in server answers. */
export class UploadRequest {
  upload: { onprogress?: (event: { loaded: number; total: number }) => void } = {}
  onload = () => {}
  onerror = () => {}
  status = 0
  responseText = ''
  private method = ''
  private url = ''
  private headers = new Headers()

  open(method: string, url: string): void {
    Object.assign(this, { method, url })
  }

  setRequestHeader(name: string, value: string): void {
    this.headers.set(name, value)
  }

  async send(body: FormData): Promise<void> {
    const { method, url, headers } = this
    this.upload.onprogress?.({ loaded: 1, total: 2 })
    try {
      const response = await fetch(url, { method, headers, body })
      this.status = response.status
      this.responseText = await response.text()
      this.onload()
    } catch {
      this.onerror()
    }
  }
}
