/** What a viewer can give, the cheapest first. They have no pictures: the app draws the last character of the name. */
export const giftCatalogue = [
  { id: 'osmanthus', name: '丹桂', priceCoin: 1, level: 'BASIC' },
  { id: 'fan', name: '折扇', priceCoin: 5, level: 'BASIC' },
  { id: 'tea', name: '清茶', priceCoin: 10, level: 'BASIC' },
  { id: 'brush', name: '湖笔', priceCoin: 20, level: 'MID' },
  { id: 'inkstone', name: '端砚', priceCoin: 50, level: 'MID' },
  { id: 'lamp', name: '宫灯', priceCoin: 100, level: 'HIGH' },
  { id: 'zither', name: '古琴', priceCoin: 199, level: 'HIGH' },
  { id: 'bells', name: '编钟', priceCoin: 520, level: 'TOP' },
]
