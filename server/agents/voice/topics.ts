import { Refusal } from '@server/base/answers'
import { readText } from '@server/base/readBody'
import { reachThing, toTarget } from '@server/catalogue/catalogue'
import { needReport } from '@server/charts/reports/reports'
import { reportTypeNames } from '@server/charts/reports/selling'
import { needMember } from '@server/circles/browse/memberships'
import { needParagraph } from '@server/classics/texts'
import { needReceivedReport } from '@server/workspace/reports/reports'
import { isVoiceScene, type VoiceScene } from '@/agents/voice/voiceSession'

type NameTopic = (contextId: string, userId: string) => string | Promise<string>

const titleOf = (type: string, id: string, userId: string) => reachThing(toTarget(type, id), userId).title

const topics: Record<VoiceScene, NameTopic> = {
  plaza: () => '读书、节气与日常里的国学',
  content_guide: () => '找一本书、一门课或一个圈子',
  report_dialogue: (id, userId) => `你的${reportTypeNames[needReport(id, userId).reportType]}报告`,
  teacher_report: (id, userId) => `老师为你写的「${needReceivedReport(id, userId).title}」`,
  course_assistant: (id, userId) => `课程「${titleOf('course', id, userId)}」`,
  circle_assistant(id, userId) {
    needMember(id, userId)
    return `圈子「${titleOf('circle', id, userId)}」`
  },
  async classic_companion(id) {
    const { text } = await needParagraph(id)
    return `「${text.slice(0, 18)}${text.length > 18 ? '……' : ''}」`
  },
}

export function readContext(body: Record<string, unknown>) {
  const { scene } = body
  if (!isVoiceScene(scene)) throw new Refusal('不支持的语音场景')
  return { scene, contextId: readText(body.contextId) }
}

/** Refuses what is gone, and who may not talk about it. */
export const nameTopic = async ({ scene, contextId }: ReturnType<typeof readContext>, userId: string) =>
  topics[scene](contextId, userId)
