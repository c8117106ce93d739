import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'
import type { InstituteBoardGroup } from './records'

/** By the id of the membership, or of the person. */
export const openMember = (id: string) => navigate(path`/institute/members/${id}`)

export const openApplication = () => navigate('/institute/member-apply')

/** A full group shows its circle to nobody else. */
export const mayOpenGroup = ({ status, joined, memberCount, memberLimit }: InstituteBoardGroup) =>
  status === 'ACTIVE' && (joined || memberCount < memberLimit)

export const openGroupCircle = (circleId: string) => navigate(path`/pkg-circle/circles/detail?id=${circleId}`)
