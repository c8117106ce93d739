import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { waitForReview } from '@server/base/later'
import { readBody, readText, readWords } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { needRole } from '@server/circles/browse/memberships'
import { type Context, Hono } from 'hono'
import {
  type CircleVoiceAgent,
  longestRoleTexts,
  toVoiceRoleDraft,
  type VoiceRoleDraft,
  voicePresets,
} from '@/circles/assistant/voiceRole'

const morningReader: CircleVoiceAgent = {
  status: 'APPROVED',
  activeVersion: 1,
  name: '云竹·晨读学长',
  persona: '语速从容，像早到教室的学长。先听对方读完，再轻声纠正；爱用日常小事打比方。',
  prompt:
    '你陪本圈成员晨读《论语》。先读白文，再讲字义，最后请对方用自己的话说一句。引文注明篇名，引注写明注家；各家说法不同时并列说出，不替人下结论。知识库里没有的，直说不知道。',
  voiceId: 'std-male-warm',
}

/** By circle. */
const roles = keep(() => new Map([['103', { ...morningReader }]]))

const risks: [words: RegExp, flag: string][] = [
  [/灵验|包准|必定应验|改命|转运/, '可能含有承诺灵验的说法'],
  [/化解|开光|消灾/, '可能含有推销化解的说法'],
  [/微信|私下|转账|红包/, '可能引导私下交易'],
]

/** What the role is told not to do is no risk. */
function findRisks({ name, persona, prompt }: VoiceRoleDraft): string[] {
  const clauses = [name, persona, prompt].flatMap((text) => text.split(/[，。；！？\n]/))
  const said = clauses.filter((clause) => !/^\s*(也?不|禁止|切勿)/.test(clause)).join('\n')
  return risks.filter(([words]) => words.test(said)).map(([, flag]) => flag)
}

const needOwner = (c: Context) => needRole(c.req.param('id') ?? '', needUser(c).id, ['OWNER'])

async function readDraft(c: Context): Promise<VoiceRoleDraft> {
  const { name, persona, prompt, voiceId } = await readBody(c)
  if (!voicePresets.some(({ id }) => id === voiceId)) throw new Refusal('请选择一种标准音色')
  return {
    name: readWords(name, '角色名', longestRoleTexts.name),
    persona: readWords(persona, '性格与说话风格', longestRoleTexts.persona),
    prompt: readWords(prompt, '角色提示词', longestRoleTexts.prompt),
    voiceId: readText(voiceId),
  }
}

export const routes = new Hono()

routes.get('/circles/:id/voice-agent', (c) =>
  c.json(success(roles.records.get(needOwner(c).circleId) ?? null)),
)

/** What changes nothing is accepted in every state: a submission whose answer was lost begins with it again. */
routes.put('/circles/:id/voice-agent', async (c) => {
  const { circleId } = needOwner(c)
  const draft = await readDraft(c)
  const known = roles.records.get(circleId)
  if (known && JSON.stringify(toVoiceRoleDraft(known)) === JSON.stringify(draft))
    return c.json(success(known))
  if (known?.status === 'PENDING_REVIEW') throw new Refusal('角色正在审核中，暂不能修改')
  const role: CircleVoiceAgent = { ...draft, status: 'DRAFT', activeVersion: known?.activeVersion }
  roles.records.set(circleId, role)
  return c.json(success(role))
})

routes.post('/circles/:id/voice-agent/submit', (c) => {
  const { circleId, userId } = needOwner(c)
  const role = roles.records.get(circleId)
  if (!role) throw new Refusal('请先保存角色草稿')
  if (role.status === 'APPROVED') throw new Refusal('这一版已经发布，修改后再提交')
  if (role.status === 'PENDING_REVIEW') return c.json(success(role))
  Object.assign(role, { status: 'PENDING_REVIEW', reviewNote: undefined, riskFlags: findRisks(role) })
  waitForReview({
    id: `voice-role-${circleId}`,
    title: `语音角色「${role.name}」`,
    userId,
    targetType: 'CIRCLE',
    targetId: circleId,
    approve: () => Object.assign(role, { status: 'APPROVED', activeVersion: (role.activeVersion ?? 0) + 1 }),
    refuse: (reviewNote) => Object.assign(role, { status: 'REJECTED', reviewNote }),
  })
  return c.json(success(role))
})
