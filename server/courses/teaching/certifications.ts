import {
  calligrapherId,
  classicistId,
  grantRole,
  needUser,
  physicianId,
  practitionerId,
} from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import {
  chengBoheng,
  guHuaizhi,
  heYiqin,
  luZhibai,
  qingnang,
  suMing,
  wuLi,
  zhouWanqing,
} from '@server/base/authors'
import { waitForReview } from '@server/base/later'
import { addPersonalData } from '@server/base/personalData'
import { readBody, readText, readTexts, readWords } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { Hono } from 'hono'

export interface Certification {
  userId: string
  status: 'PENDING' | 'APPROVED' | 'REJECTED'
  /** Empty where the teacher signs with their nickname. */
  realName: string
  title: string
  verifiedTitle?: string
  intro: string
  credentials: string[]
  rejectReason?: string
}

const firstTeachers: [userId: string, title: string, intro: string][] = [
  [practitionerId, '子平命理讲师', '治子平十二年，兼习奇门。讲课先讲原文，再讲命例，最后讲分寸。'],
  [classicistId, '四书讲师', '讲《论语》二十年。汉宋之说并陈，述而不作。'],
  [calligrapherId, '书法讲师', '二王入手，颜柳立骨。教人先读帖，后下笔。'],
  [physicianId, '养生讲师', '中医世家，只讲节气与起居，不开方。'],
  ...(
    [
      [guHuaizhi, '经史讲师'],
      [chengBoheng, '易学讲师'],
      [zhouWanqing, '诗词讲师'],
      [luZhibai, '中医文献讲师'],
      [wuLi, '书法讲师'],
      [suMing, '茶事讲师'],
      [qingnang, '堪舆讲师'],
      [heYiqin, '古琴讲师'],
    ] as const
  ).map(([{ id, bio }, title]): [string, string, string] => [id, title, bio]),
]

/** By the id of the person. */
export const certifications = keep(
  () =>
    new Map<string, Certification>(
      firstTeachers.map(([userId, title, intro]) => [
        userId,
        { userId, status: 'APPROVED', realName: '', title, verifiedTitle: title, intro, credentials: [] },
      ]),
    ),
)

export function findCertified(userId: string): Certification | undefined {
  const certification = certifications.records.get(userId)
  return certification?.status === 'APPROVED' ? certification : undefined
}

export const routes = new Hono()

routes.get('/teacher/certification', (c) => {
  const user = needUser(c)
  const own = certifications.records.get(user.id)
  return c.json(success(own && { ...own, realName: own.realName || user.nickname }))
})

routes.post('/teacher/certification', async (c) => {
  const [user, body] = [needUser(c), await readBody(c)]
  if (!user.identityVerified) throw new Refusal('请先完成实名认证', 403, 403)
  if (findCertified(user.id)) throw new Refusal('你已是认证讲师，无需重复申请')

  // One that still waits is replaced.
  const application: Certification = {
    userId: user.id,
    status: 'PENDING',
    realName: readWords(body.realName, '讲师署名', 20),
    title: readWords(body.title, '专业领域', 30),
    intro: readText(body.intro),
    credentials: readTexts(body.credentials).slice(0, 2),
  }
  certifications.records.set(user.id, application)
  waitForReview({
    id: `certification-${user.id}`,
    targetType: 'CERTIFICATION',
    title: '讲师认证',
    userId: user.id,
    approve() {
      Object.assign(application, { status: 'APPROVED', verifiedTitle: application.title })
      grantRole(user, 'LECTURER')
    },
    refuse: (rejectReason) => Object.assign(application, { status: 'REJECTED', rejectReason }),
  })
  return c.json(success(application))
})

addPersonalData('profile', 'teacherCertification', {
  read: (id) => [...certifications.records.values()].filter(({ userId }) => userId === id),
  erase: (userId) => certifications.records.delete(userId),
})
