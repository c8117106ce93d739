import type { PlanFigures } from '@/business/operator/operator'

export const listRights = ({ invitations, percent }: PlanFigures) => [
  {
    icon: 'building-2',
    title: `1+${invitations} 个分站`,
    note: `1 个自用分站 + ${invitations} 个站长邀请名额，邀请成功后自动占用`,
  },
  {
    icon: 'award',
    title: `团队管理奖 ${percent}%`,
    note: `名下站长产生真实推广收入时，按当前规则获得 ${percent}% 团队管理奖`,
  },
  { icon: 'bar-chart-3', title: '团队业绩看板', note: '查看名下站长的收益、活跃度与团队表现' },
  { icon: 'user-plus', title: '邀请归属管理', note: '生成专属邀请链接，查看已加入并归属团队的分站' },
]

export const risks = [
  '请先评估你是否具备推广渠道与资源；若没有推广能力，请勿加入。',
  '这是经营投入，存在亏损风险，收益取决于团队实际运营，平台不作任何收益承诺。',
  '请理性决策，量力而行。',
]

export const listAnswers = ({ invitations, percent, months }: PlanFigures) => ({
  '运营商和站长有什么区别？': `运营商邀请并管理一支站长团队，按 ${percent}% 获得团队管理奖；站长经营自己的分站，获得真实推广佣金。`,
  '团队管理奖怎么计算？': `名下分站每产生一笔真实推广收入，你按当前比例 ${percent}% 获得管理奖，具体以账单为准。`,
  [`1+${invitations} 个分站分别是什么？`]: `1 个名额用于你自己的分站，${invitations} 个用于邀请站长，邀请成功后自动占用。名额不可出售、转让或加购。`,
  '服务期多久，如何续费？': `每次开通或续费增加 ${months} 个月。提前续费从当前到期日顺延，不损失剩余天数。`,
})
