/** A web site inside a page. */
export interface ChildWebView {
  /** The address of its document; empty before the first one. */
  getUrl(): string
  /** Runs a script in its document. */
  evaluate(script: string): void
  canGoBack(): boolean
  goBack(): void
  /** It loads unseen until this is called. */
  show(): void
  /** A PNG of what is in sight. Rejects where the view cannot be drawn. */
  draw(): Promise<Blob>
  close(): void
}

export interface ChildWebViewOptions {
  url: string
  /** The element that the view covers. */
  place: HTMLElement
  /** What a screen reader calls it. */
  title: string
  /** Runs at the start of every document, before the document's own scripts. */
  preload?: string
  /** Sees each navigation first; true refuses it inside the view. */
  intercept?(url: string): boolean
  /** A new document begins. None of these four is called before the view has been returned. */
  onLoading?(): void
  onLoaded(): void
  onError(): void
}

export type ChildWebViewOpener = (options: ChildWebViewOptions) => ChildWebView
