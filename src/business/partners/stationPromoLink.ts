import { buildH5Link } from '@/content/sharing/share'
import { path } from '@/core/server/path'

export const stationHomePage = '/pkg-operator/station-home/index'
export const shortStationPath = (code: string) => path`s/${code}`

/** The three links that bring somebody to a station, each made from its code. */
export const StationPromoLink = {
  /** Opens the app's home page. */
  web: (code: string) => buildH5Link('/pages/index/index', { ref: code }),
  short: (code: string) => buildH5Link(shortStationPath(code)),
  home: (code: string) => buildH5Link(stationHomePage, { ref: code }),
}
