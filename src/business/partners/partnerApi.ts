import { getRecord } from '@/core/server/requestClient'
import { parsePartnerNumber } from './partnerNumber'
import {
  type StationBalance,
  type StationMetricCard,
  type StationRecord,
  toStationConfig,
  toStationPanelInfo,
} from './station'

const getMyStation = () => getRecord<StationRecord>('/station/my')

/** The signed-in person's own station. For who has none, each read rejects: see `PartnerPage`. */
export const partnerApi = {
  getMyStation,

  getStationPanelInfo: async () => toStationPanelInfo(await getMyStation()),

  getStationConfig: async () => toStationConfig(await getMyStation()),

  async getStationPanelOverview(): Promise<StationMetricCard[]> {
    const [month, station] = await Promise.all([getRecord('/station/dashboard/overview'), getMyStation()])
    const cards = [
      ['本月收益', month.monthEarned, '元', 'revenue'],
      ['本月成交', month.monthAmount, '元', 'total'],
      ['本月订单', month.monthOrders, '单', 'orders'],
      ['锁定用户', station.lockedUsers, '人', 'users'],
      ['累计收益', station.totalEarning, '元', 'total'],
    ] as const
    return cards.map(([label, value, unit, icon]) => ({
      label,
      value: parsePartnerNumber(value),
      unit,
      icon,
    }))
  },

  async getStationPanelBalance(): Promise<StationBalance> {
    const [station, timer] = await Promise.all([
      getMyStation(),
      getRecord('/station/dashboard/settlement-timer'),
    ])
    return {
      totalEarning: parsePartnerNumber(station.totalEarning),
      monthEarning: parsePartnerNumber(station.monthEarning),
      selfPurchaseSaved: parsePartnerNumber(station.selfPurchaseSaved),
      pendingSettlement: parsePartnerNumber(timer.pendingSettlement),
      nextSettleDate: String(timer.nextSettleDate ?? ''),
      remainingDays: parsePartnerNumber(timer.remainingDays),
    }
  },
}
