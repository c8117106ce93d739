import { readTable } from '@server/charts/characters'
import table from '@server/charts/data/strokeNumbers.txt?raw'

export interface StrokeNumber {
  num: number
  /** 大吉, 吉, 半吉 or 凶 */
  luck: string
  name: string
  judgment: string
}

/** 八十一数. */
const strokeNumbers = readTable(table).map(
  ([num, luck, name, judgment]): StrokeNumber => ({ num: Number(num), luck, name, judgment }),
)

/** Beyond 81 the numbers begin again with 2: 82 is read as 2. */
export const readStrokeNumber = (count: number) => ({
  ...strokeNumbers[count > 81 ? (count - 81) % 80 : count - 1],
  num: count,
})

/** 1 and 2 are 木, 3 and 4 火, 5 and 6 土, 7 and 8 金, 9 and 0 水. */
export const elementOfNumber = (count: number) => '水木木火火土土金金水'[count % 10]
