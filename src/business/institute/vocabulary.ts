import type {
  AssessmentTier,
  ContentType,
  DividendType,
  EventStatus,
  EventType,
  InstituteRole,
  InstituteUser,
  LecturerLevel,
  MemberStatus,
  SeatType,
  TaskStatus,
  TaskType,
} from './records'

/** As `StatusTag` reads it. */
type Words<Key extends string, More = unknown> = Readonly<
  Record<Key, { label: string; tone?: string } & More>
>

/** In the order of their rank. */
export const instituteRoleLabels: Words<InstituteRole> = {
  PRESIDENT: { label: '院长', tone: 'brand' },
  VICE_PRESIDENT: { label: '副院长', tone: 'gold' },
  SECRETARY_GENERAL: { label: '秘书长', tone: 'gold' },
  INITIATOR: { label: '创始成员', tone: 'success' },
  TYPE_A: { label: '潜力讲师', tone: 'info' },
  TYPE_B: { label: '深造成员' },
}

export const instituteManagementRoles = ['PRESIDENT', 'VICE_PRESIDENT', 'SECRETARY_GENERAL'] as const

export const isInstituteManagementRole = (role?: string) =>
  instituteManagementRoles.some((one) => one === role)

export const lecturerLevelLabels: Words<LecturerLevel> = {
  NONE: { label: '未评级' },
  PREPARATORY: { label: '储备讲师' },
  JUNIOR: { label: '初级讲师', tone: 'success' },
  SENIOR: { label: '高级讲师', tone: 'info' },
  SIGNED: { label: '签约讲师', tone: 'gold' },
}

/** The levels that can be given, from the lowest. */
export const lecturerPath = ['PREPARATORY', 'JUNIOR', 'SENIOR', 'SIGNED'] as const

export const instituteMemberStatusLabels: Words<MemberStatus> = {
  PENDING: { label: '待审核', tone: 'warning' },
  ACTIVE: { label: '在册', tone: 'success' },
  GRADUATED: { label: '已结业' },
  SUSPENDED: { label: '已停用' },
}

export const instituteSeatLabels: Record<SeatType, string> = {
  LECTURE: '讲席（分享席）',
  STUDY: '研修席（学习席）',
}

export const assessmentTiers: Words<AssessmentTier, { icon: string }> = {
  FULL_REFUND: { label: '年度卓越', tone: 'gold', icon: 'trophy' },
  HALF_REFUND: { label: '积分达标', tone: 'success', icon: 'medal' },
  KEEP: { label: '持续成长', tone: 'info', icon: 'shield-check' },
  AT_RISK: { label: '有转席风险', tone: 'danger', icon: 'alert-triangle' },
}

export const instituteTaskTypeLabels: Words<TaskType, { icon: string; code?: string }> = {
  SALON: { label: '线下沙龙', icon: 'map-pin', code: 'SALON' },
  LIVE: { label: '线上直播', icon: 'video', code: 'LIVE' },
  ARTICLE: { label: '专栏文章', icon: 'file-text', code: 'ARTICLE' },
  OFFLINE_EVENT: { label: '大型分享', icon: 'mic', code: 'OFFLINE' },
  CIRCLE_MEMBER_COUNT: { label: '圈成员规模', icon: 'users' },
  CIRCLE_DAYS: { label: '运营天数', icon: 'calendar' },
}

export const instituteTaskStatusLabels: Words<TaskStatus> = {
  PENDING: { label: '进行中', tone: 'info' },
  COMPLETED: { label: '待验证', tone: 'warning' },
  VERIFIED: { label: '已通过', tone: 'success' },
}

export const instituteEventTypeLabels: Words<EventType> = {
  SALON: { label: '线下沙龙', tone: 'gold' },
  LIVE: { label: '线上直播', tone: '水' },
  COURSE: { label: '课程论坛', tone: 'brand' },
}

export const instituteEventStatusLabels: Words<EventStatus> = {
  SCHEDULED: { label: '即将开始', tone: 'info' },
  ONGOING: { label: '进行中', tone: 'success' },
  COMPLETED: { label: '已结束' },
  CANCELLED: { label: '已取消', tone: 'danger' },
}

export const dividendTypeLabels: Words<DividendType> = {
  MGMT_BONUS: { label: '管理层分红', tone: 'brand' },
  TEACHER_AWARD: { label: '优秀讲师奖励', tone: 'gold' },
  OPERATION: { label: '运营补贴', tone: 'success' },
}

export const instituteContentTypeLabels: Words<ContentType, { icon: string }> = {
  ARTICLE: { label: '文章', tone: 'gold', icon: 'file-text' },
  VIDEO: { label: '视频', tone: 'brand', icon: 'video' },
  DOCUMENT: { label: '文档', tone: 'info', icon: 'file' },
}

/** Of a table whose labels each stand for several keys; an unknown key is shown as it is. */
const labelFrom = (table: Record<string, string[]>) => (key: string) =>
  Object.keys(table).find((label) => table[label].includes(key)) ?? key

export const getPointSourceLabel = labelFrom({
  驿站线下授课: ['STATION_OFFLINE', 'STATION_COURSE'],
  院内沙龙主讲: ['SALON'],
  直播公开课: ['LIVE'],
  '深度文章/案例': ['ARTICLE'],
  大型线下分享: ['OFFLINE_EVENT'],
  带教研修成员: ['MENTOR', 'MENTORING'],
  院内答疑: ['QA', 'QUESTION_ANSWER'],
})

export const getOfflineShareKindLabel = labelFrom({
  旗舰驿站线下分享: ['FLAGSHIP_STATION', 'FLAGSHIP'],
  平台月度沙龙主讲: ['MONTHLY_SALON', 'SALON'],
  季度高规格分享会主讲: ['QUARTERLY_EVENT', 'QUARTERLY'],
})

export const rankingWeights = '任务 40% · 授课 30% · 驿站 20% · 资历 10%'

export const formatInstituteMemberName = (user?: InstituteUser) => user?.nickname || '研究院成员'
