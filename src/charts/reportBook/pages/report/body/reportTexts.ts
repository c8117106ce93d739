import type { VoiceQuota } from '@/agents/voice/offers'
import type { GlossaryEntry } from '@/charts/reports/chartReport'

export interface DebateTopic {
  topic: string
  verdict: string
  reason: string
  agreed: string
  others: { who: string; text: string }[]
}

/** Each topic begins with a line in 【】; what stands before the first is the intro. */
export function parseDebateSection(text: string): { intro: string; topics: DebateTopic[] } {
  const chunks = text.split(/\n(?=【)/)
  const intro = chunks[0].startsWith('【') ? '' : chunks.shift()!.trim()
  return { intro, topics: chunks.map((chunk) => parseTopic(chunk.split('\n'))) }
}

function parseTopic(lines: string[]): DebateTopic {
  const after = (marker: string) => lines.find((line) => line.startsWith(marker))?.slice(marker.length) ?? ''
  const why = '为什么这么定：'
  const views = lines.map((line) => line.trim()).filter((line) => line.startsWith('- '))
  return {
    topic: lines[0].replace(/[【】]/g, ''),
    verdict: after('▸ 结论：'),
    reason: lines.find((line) => line.includes(why))?.split(why)[1] ?? '',
    agreed: after('· 各家都认的部分：'),
    others: views.map((line) => {
      const [, who = '', text] = /^- (?:([^：]+)：)?(.*)$/s.exec(line)!
      return { who, text }
    }),
  }
}

export interface TextSegment {
  text: string
  entry?: GlossaryEntry
}

const mostTerms = 400

/** Of terms that begin at the same place the longer is marked, and of equally long ones the first. */
export function splitByGlossary(text: string, glossary: GlossaryEntry[]): TextSegment[] {
  const entries = glossary
    .filter(({ term }) => term && text.includes(term))
    .sort((one, other) => other.term.length - one.term.length)
  const segments: TextSegment[] = []
  let plainFrom = 0
  for (let place = 0, marked = 0; place < text.length && marked < mostTerms; place++) {
    const entry = entries.find(({ term }) => text.startsWith(term, place))
    if (!entry) continue
    segments.push({ text: text.slice(plainFrom, place) }, { text: entry.term, entry })
    plainFrom = place + entry.term.length
    place = plainFrom - 1
    marked++
  }
  return [...segments, { text: text.slice(plainFrom) }].filter((segment) => segment.text)
}

const toMinutes = (seconds = 0) => Math.round(seconds / 60)

export function describeVoiceTerms(quota: VoiceQuota): string {
  if (!quota.charging)
    return `语音通话尚未开放；开放初期不计时长，单次可体验 ${toMinutes(quota.freeSessionMaxSeconds)} 分钟`
  const included = toMinutes(quota.includedSecondsPerReport)
  return quota.availableMinutes <= 5
    ? `时长不多了，无套餐或用完后按服务端明确币费率计量；每份新报告另送 ${included} 分钟`
    : `每份报告附赠 ${included} 分钟，单次通话最长 ${toMinutes(quota.sessionMaxSeconds)} 分钟`
}
