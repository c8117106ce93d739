import { merchantId } from '@server/base/accounts'
import { shugu, tingsong } from '@server/base/authors'

const ownWarehouse = '墨灯商城售后仓 0571-88000120 浙江省杭州市余杭区良渚街道 6 号仓'

const returnAddresses: Record<string, string> = {
  [merchantId]: '松烟阁 13800000003 安徽省黄山市屯溪区老街 126 号',
  [shugu.id]: `蠹简书局 ${shugu.phone} 江苏省扬州市广陵区皮市街 42 号`,
  [tingsong.id]: `听松茶舍 ${tingsong.phone} 福建省南平市武夷山市天心村 17 号`,
}

/** Where a shop that nobody is running has goods sent back to. Null is the platform itself. */
export const findReturnAddress = (shopId: string | null) => returnAddresses[shopId ?? ''] ?? ownWarehouse
