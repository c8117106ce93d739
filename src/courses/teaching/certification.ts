export type CertificationStatus = 'none' | 'pending' | 'approved' | 'rejected'

/** One's own application to teach. */
export interface TeacherCertification {
  status?: string
  /** The name that the teacher signs with. */
  realName?: string
  title?: string
  /** Granted with the approval. */
  verifiedTitle?: string
  intro?: string
  userId?: string
  rejectReason?: string
}

export interface CertificationContext {
  cert: TeacherCertification | null
  status: CertificationStatus
  identityVerified: boolean
}

export interface CertificationApplication {
  realName: string
  title: string
  intro?: string
  credentials?: string[]
}

export type CertificationForm = Record<
  'realName' | 'title' | 'experience' | 'bio' | 'cert1' | 'cert2',
  string
>

export const certificationPage = '/pkg-creator/teacher-certification/index'
export const verificationPage = '/pkg-mine/verification/index'

export const certificationStatusOf = (cert?: TeacherCertification | null): CertificationStatus =>
  (['approved', 'pending', 'rejected'] as const).find((status) => status === cert?.status?.toLowerCase()) ??
  'none'

export function toApplication({
  realName,
  title,
  experience,
  bio,
  cert1,
  cert2,
}: CertificationForm): CertificationApplication {
  const intro = [experience && `从业 ${experience}`, bio].filter(Boolean).join('。 ')
  const credentials = [cert1, cert2].filter(Boolean)
  return {
    realName,
    title,
    intro: intro || undefined,
    credentials: credentials.length ? credentials : undefined,
  }
}
