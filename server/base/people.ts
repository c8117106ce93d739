import type { Account } from './accountRecord'
import { daysAgo } from './records'

/**
 * The people whom the records of all areas refer to. Everyone can sign in, with the password "modeng123"; the
 * README says who is good for what.
 */
export const readerId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b101'
export const practitionerId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b102'
export const merchantId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b103'
export const newcomerId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b104'
export const memberId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b105'
export const classicistId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b106'
export const poetId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b107'
export const calligrapherId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b108'
export const physicianId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b109'
export const geomancerId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b110'
export const teaMasterId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b111'
export const stationMasterId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b112'
export const academyId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b113'

type Person = Pick<Account, 'id' | 'phone' | 'nickname'> & Partial<Account>

/** A `bindId` is the id of the circle, shop or station that the role is about; a lecturer's is the person. */
export const people: Person[] = [
  {
    id: readerId,
    phone: '13800000001',
    nickname: '林砚',
    bio: '灯下读《周易》，一日一卦。',
    interestCategories: ['命理易学', '经典研读'],
  },
  {
    id: practitionerId,
    phone: '13800000002',
    nickname: '沈砚秋',
    identities: { wechat: 'shen-yanqiu' },
    bio: '子平命理，执业十二年。',
    paymentPasswordSet: true,
    identityVerified: true,
    interestCategories: ['命理易学'],
    memberLevel: 'LIFETIME',
    roles: [
      { roleType: 'LECTURER', bindId: practitionerId },
      { roleType: 'CIRCLE_OWNER', bindId: '101' },
      { roleType: 'CIRCLE_OWNER', bindId: '110' },
    ],
  },
  {
    id: merchantId,
    phone: '13800000003',
    nickname: '松烟阁',
    bio: '徽州笔墨纸砚，三代制墨。',
    identityVerified: true,
    interestCategories: ['诗词书画'],
    roles: [{ roleType: 'MERCHANT', bindId: merchantId }],
  },
  { id: newcomerId, phone: '13800000004', nickname: '墨友0004', interestGuideCompleted: false },
  {
    id: memberId,
    phone: '13800000005',
    nickname: '温知夏',
    bio: '白日写代码，夜里抄《诗经》。',
    interestCategories: ['诗词书画', '经典研读'],
    memberLevel: 'YEARLY',
    memberExpire: daysAgo(-269),
  },
  {
    id: classicistId,
    phone: '13800000006',
    nickname: '周慎之',
    identities: { wechat: 'zhou-shenzhi' },
    bio: '讲《论语》二十年，述而不作。',
    paymentPasswordSet: true,
    identityVerified: true,
    interestCategories: ['经典研读'],
    memberLevel: 'LIFETIME',
    roles: [
      { roleType: 'LECTURER', bindId: classicistId },
      { roleType: 'CIRCLE_OWNER', bindId: '103' },
    ],
  },
  {
    id: poetId,
    phone: '13800000007',
    nickname: '苏晚晴',
    bio: '填词，也拍江南的雨。',
    roles: [{ roleType: 'CIRCLE_OWNER', bindId: '112' }],
    interestCategories: ['诗词书画'],
  },
  {
    id: calligrapherId,
    phone: '13800000008',
    nickname: '顾临池',
    bio: '日课一帖，二王入手，颜柳立骨。',
    identityVerified: true,
    interestCategories: ['诗词书画'],
    roles: [
      { roleType: 'LECTURER', bindId: calligrapherId },
      { roleType: 'CIRCLE_OWNER', bindId: '105' },
    ],
  },
  {
    id: physicianId,
    phone: '13800000009',
    nickname: '叶半夏',
    bio: '中医世家，只讲节气与起居。',
    identityVerified: true,
    interestCategories: ['养生武艺'],
    roles: [
      { roleType: 'LECTURER', bindId: physicianId },
      { roleType: 'CIRCLE_OWNER', bindId: '109' },
      { roleType: 'MERCHANT', bindId: merchantId },
    ],
  },
  {
    id: geomancerId,
    phone: '13800000010',
    nickname: '杨望山',
    bio: '踏遍赣南，看山看水看人家。',
    identityVerified: true,
    interestCategories: ['命理易学'],
    roles: [
      { roleType: 'CIRCLE_OWNER', bindId: '102' },
      { roleType: 'CIRCLE_OWNER', bindId: '104' },
    ],
  },
  {
    id: teaMasterId,
    phone: '13800000011',
    nickname: '陆听泉',
    bio: '武夷山下一间茶室，晚八点开播。',
    identityVerified: true,
    interestCategories: ['养生武艺', '琴棋雅艺'],
    roles: [
      { roleType: 'MERCHANT', bindId: teaMasterId },
      { roleType: 'CIRCLE_OWNER', bindId: '107' },
    ],
  },
  {
    id: stationMasterId,
    phone: '13800000012',
    nickname: '程守拙',
    bio: '在杭州张罗读书会的人。',
    identityVerified: true,
    interestCategories: ['经典研读'],
    roles: [
      { roleType: 'STATION_MASTER', bindId: stationMasterId },
      { roleType: 'OPERATOR', bindId: stationMasterId },
    ],
  },
  {
    id: academyId,
    phone: '13800000013',
    nickname: '白鹿书院',
    bio: '山中讲席，四时会讲。',
    identityVerified: true,
    interestCategories: ['经典研读'],
    roles: [
      { roleType: 'STATION_OFFLINE_OWNER', bindId: '9808' },
      { roleType: 'INSTITUTE_MEMBER', bindId: academyId },
    ],
  },
]
