/** The paragraphs of each chapter, by its key or its title. What has no ground on the chart is given as false. */
export type Draft = Record<string, (string | false | undefined)[]>

export const seeDoctor = '以上只谈起居调养；身体不适，请以医生的诊断为准。'
