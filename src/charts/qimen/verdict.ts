/** A plain-language reading of one side of a chart. */
export interface Verdict {
  title: string
  text: string
}
