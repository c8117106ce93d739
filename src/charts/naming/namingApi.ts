import { computeChart } from '@/charts/computeChart'
import type { NameAnalysisAnswer, NamingAnswer } from './nameDetail'
import { engineFailure, type NameAnalysisRequest, type NamingRequest } from './namingRequests'

/** An answer that lacks its main part counts as a failure, so that the page offers another try. */
export const namingApi = {
  async proposeNames(request: NamingRequest): Promise<NamingAnswer> {
    const answer = await computeChart<Partial<NamingAnswer> | null>('qiming', request)
    if (!answer?.profile) throw new Error(engineFailure)
    return { profile: answer.profile, candidates: answer.candidates ?? [] }
  },

  async analyseName({ name, gender, birth, city, trueSolar }: Partial<NameAnalysisRequest>) {
    const answer = await computeChart<NameAnalysisAnswer | null>('xingming', {
      name,
      gender,
      birth,
      city,
      trueSolar,
    })
    if (!answer?.detail?.candidate) throw new Error(engineFailure)
    return answer
  },
}
