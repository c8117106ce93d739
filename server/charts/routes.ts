import { joinRoutes } from '@server/base/joinRoutes'
import { routes as baziReadings } from './baziReadings'
import { routes as baziCases } from './cases/caseRoutes'
import { routes as couples } from './couples/coupleRoutes'
import { routes as legacyPaipan } from './legacyPaipan'
import { routes as paipan } from './paipan'
import { routes as reports } from './reports/reportRoutes'
import { routes as solarTermAi } from './solarTerms/solarTermAi'
import { routes as toolAnalysis } from './toolAnalysis'
import { routes as zidian } from './zidian'

export const routes = joinRoutes(
  baziCases,
  baziReadings,
  couples,
  legacyPaipan,
  paipan,
  reports,
  toolAnalysis,
  solarTermAi,
  zidian,
)
