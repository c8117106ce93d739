import { StationPromoLink } from '@/business/partners/stationPromoLink'
import { copyAndTell } from '@/core/page/copyAndTell'

export const copyStationLink = (code: string, done: string): Promise<boolean> =>
  copyAndTell(StationPromoLink.web(code), done, '复制失败')
