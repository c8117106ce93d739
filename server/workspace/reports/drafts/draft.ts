/** The paragraphs of each chapter, by its key or its title. What has no ground on the chart is given as false. */
export type Draft = Record<string, (string | false | undefined)[]>
