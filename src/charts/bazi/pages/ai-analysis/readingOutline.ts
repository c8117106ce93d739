const textFields = ['content', 'analysis', 'result', 'text', 'analysisContent']
const longestLead = 76

/** A reading's first line is its conclusion, and the next three are its points. `text` is what these do not show. */
export function outlineReading(answer: unknown) {
  const text: string =
    textFields.map((field) => Object(answer)[field]).find((one) => typeof one === 'string') ?? ''
  const [lead = '解读已完成，可以继续查看盘面依据。', ...rest] = text
    .split('\n')
    .flatMap((line) => line.trim() || [])
  return {
    lead: lead.length > longestLead ? `${lead.slice(0, longestLead)}…` : lead,
    points: rest.slice(0, 3),
    text: text
      ? [...(lead.length > longestLead ? [lead] : []), ...rest.slice(3)].join('\n')
      : '（本次未返回解读内容）',
  }
}
