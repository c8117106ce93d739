import { StationPromoLink } from '@/business/partners/stationPromoLink'
import { copyAndTell } from '@/core/page/copyAndTell'
import { toast } from '@/platform/dialogs'

export async function copyStationLink(code: string, done: string): Promise<void> {
  try {
    await copyAndTell(StationPromoLink.web(code), done, '复制失败')
  } catch (noPublicAddress) {
    void toast((noPublicAddress as Error).message)
  }
}
