export interface Waybill {
  company: string
  trackingNo: string
}

export interface MerchantShipment {
  logistics: (Partial<Waybill> & { status?: string }) | null
  /** The first of the tracks is where the parcel is now. */
  track?: {
    state?: number | string
    message?: string
    tracks?: { time?: string; status?: string; location?: string }[]
  }
}

export interface BatchShipResult {
  items: { orderId: string; success: boolean; message?: string }[]
  successCount: number
  failedCount: number
}

export const courierCompanies = [
  '顺丰速运',
  '韵达快递',
  '中通快递',
  '圆通速递',
  '申通快递',
  '京东物流',
  'EMS',
  '德邦物流',
]

const shipmentStateLabels: Partial<Record<string, string>> = {
  0: '运输中',
  1: '已揽收',
  2: '物流异常',
  3: '已签收',
  4: '已退签',
  5: '派送中',
  6: '退回中',
  7: '转投中',
  10: '清关中',
  11: '已清关',
  PICKED_UP: '已揽收',
  IN_TRANSIT: '运输中',
  OUT_FOR_DELIVERY: '派送中',
  EXCEPTION: '物流异常',
  SIGNED: '已签收',
  RETURNING: '退回中',
  RETURNED: '已退回',
  TRANSFERRED: '转投中',
  CUSTOMS_CLEARANCE: '清关中',
  CUSTOMS_RELEASED: '已清关',
  REJECTED: '已拒收',
  unknown: '等待物流更新',
}

export const describeShipmentState = ({ logistics, track }: MerchantShipment) =>
  shipmentStateLabels[track?.state ?? 'unknown'] || logistics?.status || '等待物流更新'
