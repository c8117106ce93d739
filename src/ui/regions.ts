import { areaList } from '@vant/area-data'

/** The names of every province, its cities and their districts. */
export type RegionTable = Map<string, Map<string, string[]>>

/** The first digits of a code say where a place belongs: 33 is a province, 3301 a city in it, 330106 a district. */
function buildRegionTable(): RegionTable {
  const { province_list: provinces, city_list: cities, county_list: districts } = areaList
  const table: RegionTable = new Map(Object.values(provinces).map((name) => [name, new Map()]))
  for (const [code, city] of Object.entries(cities))
    table.get(provinces[`${code.slice(0, 2)}0000`])?.set(city, [])
  for (const [code, district] of Object.entries(districts))
    table
      .get(provinces[`${code.slice(0, 2)}0000`])
      ?.get(cities[`${code.slice(0, 4)}00`])
      ?.push(district)
  return table
}

export const regionTable = buildRegionTable()
export const regionProvinceNames = [...regionTable.keys()]
