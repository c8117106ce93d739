import { getJson, postJson } from '@/core/server/requestClient'
import { getPublicProfile } from '@/courses/catalogue/teacherProfile'
import {
  type CertificationApplication,
  type CertificationContext,
  certificationStatusOf,
  type TeacherCertification,
} from './certification'

export interface IdentityCheckResult {
  passed?: boolean
  /** Why not. */
  description?: string
}

export const isIdentityVerified = async (): Promise<boolean> =>
  (await getJson<{ identityVerified?: unknown } | null>('/auth/me'))?.identityVerified === true

/** The number goes nowhere else: it is never stored, logged or shown again. */
export const verifyIdentity = async (name: string, idCard: string): Promise<IdentityCheckResult> =>
  (await postJson<IdentityCheckResult | null>('/identity/verify', {
    name: name.trim(),
    idCard: idCard.trim().toUpperCase(),
  })) ?? {}

const getMyCertification = async () =>
  (await getJson<TeacherCertification | null>('/teacher/certification')) || null

export const teacherCertificationApi = {
  getMyCertification,
  getPublicProfile,

  async getCertificationContext(): Promise<CertificationContext> {
    const [cert, identityVerified] = await Promise.all([getMyCertification(), isIdentityVerified()])
    return { cert, status: certificationStatusOf(cert), identityVerified }
  },

  applyCertification: (application: CertificationApplication) =>
    postJson('/teacher/certification', application),

  /** Fails only when the account cannot be read. */
  async getQualifications() {
    const [identityVerified, cert, institute] = await Promise.all([
      isIdentityVerified(),
      getMyCertification().catch(() => null),
      getJson('/institute/my').catch(() => null),
    ])
    return {
      identityVerified,
      status: certificationStatusOf(cert),
      isInInstitute: Object.keys(institute ?? {}).length > 0,
    }
  },
}
