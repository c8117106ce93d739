/** A place where people take courses, meet and pick up goods, as the directory lists it. */
export interface OfflineStation {
  id: string
  name: string
  city: string
  address: string
  cover?: string
  /** The first stands in for a missing cover. */
  images?: string[]
}

/** What a course and an event have in common: each is held once, at a station. */
export interface OfflineGathering {
  id: string
  title: string
  cover?: string
  startTime: string
  station?: { name: string }
}

export interface OfflineProduct {
  id: string
  name: string
  station?: { name: string }
}

export interface StationPage {
  stations: OfflineStation[]
  total?: number
}

export interface SameCityResources {
  courses: OfflineGathering[]
  events: OfflineGathering[]
  products: OfflineProduct[]
}
