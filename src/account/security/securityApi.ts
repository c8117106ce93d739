import { accountApi } from '@/account/profile/accountApi'
import { blockApi } from '@/content/people/blockApi'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, getRecord, postForResult, postJson, putJson } from '@/core/server/requestClient'
import { type DeleteAccountInfo, toDeleteAccountInfo } from './accountDeletion'
import { exportCategories, type PersonalDataExport } from './dataExport'
import { getPermissions, updatePermission } from './permissions'
import { toSecurityOverview } from './securityOverview'

export interface BoundAccount {
  provider: 'wechat' | 'qq' | 'apple'
  name: string
  color: string
  isBound: boolean
  accountInfo?: string
}

export type PhoneCodeScene = 'change-phone-old' | 'change-phone-new' | 'RESET_PAY_PWD'

const tell = (message: string) => () => ({ success: true, message })

export const securityApi = {
  async getSecurityItems() {
    const [profile, devices] = await Promise.all([
      accountApi.getProfile(),
      getJson('/auth/devices').catch(() => []),
    ])
    return toSecurityOverview(profile, listIn(devices).length)
  },

  changePassword: (oldPassword: string, newPassword: string) =>
    putJson('/auth/password', { oldPassword, newPassword }).then(tell('密码修改成功')),

  sendPhoneCode: (phone: string, scene: PhoneCodeScene) =>
    postJson('/auth/sms/send', { phone, scene }).then(() => true),

  changePhone: (oldCode: string, newPhone: string, newCode: string) =>
    putJson('/auth/phone', { oldCode, newPhone, newCode }).then(tell('手机号修改成功')),

  getBoundAccounts: () => getJson<BoundAccount[]>('/users/bound-accounts'),

  /** With `expectedUserId` the server refuses when somebody else is signed in by then. */
  async toggleBind(provider: BoundAccount['provider'], bind: boolean, expectedUserId?: string) {
    if (bind) throw new Error('第三方账号绑定即将开放')
    const query = expectedUserId ? path`?expectedUserId=${expectedUserId}` : ''
    await deleteJson(path`/users/bound-accounts/${provider}` + query)
    return true
  },

  ...blockApi,

  getDeleteAccountInfo: async () =>
    toDeleteAccountInfo(await getRecord<Partial<DeleteAccountInfo>>('/users/delete-account/info')),

  deleteAccount: (password: string, reason: string) =>
    postJson<{ expireAt?: string } | null>('/auth/delete-account', { password, reason }).then((answer) => ({
      success: true,
      message: '注销申请已提交',
      expireAt: answer?.expireAt,
    })),

  revokeAccountDeletion: () => postJson('/auth/delete-account/revoke', {}),

  getExportTypes: async () => exportCategories,

  requestExport: (types: string[]) =>
    postForResult<PersonalDataExport>('/users/me/data-export', { types }, undefined, 60_000),

  getPermissions,
  updatePermission,
}
