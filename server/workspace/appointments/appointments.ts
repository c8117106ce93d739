import { beijingHour } from '@server/base/beijingTime'
import { practitionerId } from '@server/base/people'
import { addPersonalData, recordsAboutOthers } from '@server/base/personalData'
import { keep } from '@server/base/records'
import type { OwnRecord } from '@server/workspace/privateRecords'
import type { Appointment } from '@/workspace/appointments/appointment'

const at = (hour: number, inDays = 0) => new Date(beijingHour(inDays, hour)).toISOString()

// biome-ignore format: one appointment to a line
const first: (() => Appointment)[] = [
  () => ({ id: 'ap-1', clientName: '苏晚晴', startAt: at(9.5), service: '流年运势', channel: '线上语音', status: 'done', fee: 380, note: '想把工作室从合租改为独租，问明年哪几个月宜签约。' }),
  () => ({ id: 'ap-2', clientName: '林砚', startAt: at(17), service: '八字精批', channel: '到店', status: 'confirmed', fee: 680, note: '头一回到店。在出版社做了八年编辑，想转去教书；时辰已核对过，这次看眼下这步大运。' }),
  () => ({ id: 'ap-3', clientName: '陆听泉', startAt: at(19.5), service: '开业择日', channel: '线上视频', status: 'pending', fee: 520, note: '茶室分店开张，只能选周末。备三个日子，避开与他生肖相冲的。' }),
  () => ({ id: 'ap-4', clientName: '江听雪', startAt: at(20, 3), service: '宝宝起名', channel: '线上视频', status: 'confirmed', fee: 880, note: '上回的三个名字，家里老人各有偏爱，一起定下来。' }),
]

export const appointments = keep((): (Appointment & OwnRecord)[] =>
  first.map((make) => ({ ...make(), userId: practitionerId })),
)

/** From the one moment up to the other, or all to come; the earliest first. */
export const listAppointments = (userId: string, from: Date, until?: Date): Appointment[] =>
  appointments.records
    .filter((one) => one.userId === userId && from <= new Date(one.startAt))
    .filter(({ startAt }) => !until || new Date(startAt) < until)
    .sort((one, other) => one.startAt.localeCompare(other.startAt))
    .map(({ userId, requestId, ...appointment }) => appointment)

addPersonalData('notes', 'appointments', recordsAboutOthers(appointments))
