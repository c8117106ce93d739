/** Of those who help an owner, by the server's role. */
export const roleNames: Partial<Record<string, string>> = {
  ADMIN: '管理员',
  PARTNER: '合伙人',
  GUEST: '嘉宾',
  VOLUNTEER: '志愿者',
}
