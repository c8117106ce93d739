import { earthlyBranches, heavenlyStems } from './stemsBranches'

// Spirits (神煞) that several tools read off the pillars.

/** Branches of one frame (三合局) are four apart: 申子辰 is 0, 巳酉丑 1, 寅午戌 2, 亥卯未 3. */
const frameOf = (branch: string) => earthlyBranches.indexOf(branch) % 4

/** 驿马, by the branch of the day or the year. */
export const travelHorseOf = (branch: string) => '寅亥申巳'[frameOf(branch)]

/** 桃花, by the branch of the day or the year. */
export const peachBlossomOf = (branch: string) => '酉午卯子'[frameOf(branch)]

/** 月德: a stem, by the branch of the month. */
export const monthVirtueOf = (branch: string) => '壬庚丙甲'[frameOf(branch)]

/** 日禄 */
export const salaryOf = (stem: string) => '寅卯巳午巳午申酉亥子'[heavenlyStems.indexOf(stem)]

/** 天乙贵人: 甲戊庚牛羊，乙己鼠猴乡，丙丁猪鸡位，壬癸兔蛇藏，六辛逢马虎。 */
export const noblesOf = (stem: string) =>
  ['丑未', '子申', '亥酉', '亥酉', '丑未', '子申', '丑未', '寅午', '卯巳', '卯巳'][
    heavenlyStems.indexOf(stem)
  ]

/** 建除十二神, from the day whose branch is the month's. */
export const dayOfficers = [...'建除满平定执破危成收开闭']
