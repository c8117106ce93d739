import { classicistId, findAccount, geomancerId, practitionerId, readerId } from '@server/base/accounts'
import { banshan, chengBoheng, guHuaizhi, qingnang, wuLi } from '@server/base/authors'
import { toBeijingDate } from '@server/base/beijingTime'
import { daysAgo } from '@server/base/records'
import { listRoomsOf } from '@server/live/rooms/rooms'
import { maskPhone } from '@/core/format'
import type { LiveTeam, LiveTeamRole } from '@/live/service/officeRecords'

type Member = [userId: string, role: LiveTeamRole, daysInTeam: number, expertise: string[]]
type Candidate = [userId: string, type: string, expertise: string[]]

const teams: Partial<Record<string, { members: Member[]; available: Candidate[] }>> = {
  [practitionerId]: {
    members: [
      [practitionerId, 'host', 420, ['八字', '子平法']],
      [classicistId, 'cohost', 260, ['经典研读', '训诂']],
      [geomancerId, 'cohost', 150, ['风水', '罗盘']],
      [readerId, 'operator', 95, ['场控', '整理问答']],
      [chengBoheng.id, 'guest', 40, ['周易', '梅花易数']],
    ],
    available: [
      [qingnang.id, 'lecturer', ['阳宅', '山水形势']],
      [guHuaizhi.id, 'lecturer', ['古籍校勘']],
      [banshan.id, 'member', ['抄经', '笔记整理']],
      [wuLi.id, 'member', ['隶书', '板书']],
    ],
  },
}

export function describeTeam(hostId: string): LiveTeam {
  const { members = [], available = [] } = teams[hostId] ?? {}
  return {
    members: members.flatMap(([id, role, daysInTeam, expertise]) => {
      const account = findAccount(id)
      if (!account) return []
      const held = listRoomsOf(id).filter(({ status }) => status !== 'WAITING')
      const hasActiveLive = held.some(({ status }) => status === 'LIVING')
      return {
        id,
        name: account.nickname,
        avatar: account.avatar,
        role,
        status: hasActiveLive || id === hostId ? 'online' : 'offline',
        hasActiveLive,
        expertise,
        phone: maskPhone(account.phone),
        liveCount: held.length,
        joinDate: toBeijingDate(daysAgo(daysInTeam)),
      }
    }),
    available: available.flatMap(([id, type, expertise]) => {
      const account = findAccount(id)
      return account ? { id, name: account.nickname, type, expertise } : []
    }),
  }
}
