import { typeLabelOf } from '@/competitions/competition'
import { competitionApi } from '@/competitions/competitionApi'
import { isOnPodium, rankingOfRound, rankingStatusLabels, roundScore } from '@/competitions/results'
import { buildH5Link } from '@/content/sharing/share'
import { BrandConfig } from '@/core/config/brandConfig'
import { getAccessToken, getCurrentUser, getCurrentUserId } from '@/core/session/session'

export interface Honour {
  heading: string
  medal: string
  name: string
  rank: number
  figures: Record<string, string | number>
}

export interface PosterFacts {
  title: string
  link: string
  /** Without one the poster is an invitation. */
  honour?: Honour
}

async function findMyResults(id: string, roundId?: string) {
  if (!getAccessToken()) return undefined
  const results = competitionApi.myResults(id)
  return roundId ? results : results.catch(() => undefined)
}

export async function fetchPosterFacts(id: string, roundId?: string): Promise<PosterFacts> {
  const [competition, results] = await Promise.all([competitionApi.detail(id), findMyResults(id, roundId)])
  const invitation = {
    title: competition.title.trim() || `${BrandConfig.name}·国学竞技`,
    link: await buildH5Link('pkg-competition/detail/index', { id, inviterId: getCurrentUserId() }),
  }
  if (competition.status !== 'FINISHED' || !results) return invitation

  const { items, total } = await competitionApi.rankings(id, roundId)
  const rankings = items.filter(({ userId }) => userId === results.registration?.userId)
  const entry = rankingOfRound(results, roundId) ?? rankingOfRound({ ...results, rankings }, roundId)
  if (!entry) return invitation

  const place = `第${entry.rank}`
  const outcome = rankingStatusLabels[entry.status] ?? place
  const medal = isOnPodium(entry) ? outcome : place
  const honour = {
    heading: `${typeLabelOf(competition)}专场 · 荣誉战报`,
    medal,
    name: entry.user?.nickname || getCurrentUser()?.nickname || '参赛选手',
    rank: entry.rank,
    figures: {
      得分: roundScore(results, roundId) ?? entry.score ?? '—',
      荣誉: outcome,
      参赛人数: total || items.length || '—',
    },
  }
  return { ...invitation, honour }
}
