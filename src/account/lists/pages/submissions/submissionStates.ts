export const submissionStates = {
  PENDING: { label: '待审核', tone: 'info', hint: '平台正在核验内容与授权信息' },
  APPROVED: { label: '已收录', tone: 'success', hint: '已进入公开案例库，可继续查看案例' },
  REJECTED: { label: '未收录', tone: 'danger', hint: '可根据审核说明整理后重新投稿' },
}

export const unknownState = { label: '处理中', tone: 'info', hint: '请稍后查看最新审核状态' }

export const submissionForm = '/pkg-paipan/cases/submit'
