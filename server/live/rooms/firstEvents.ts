import { fellows } from '@server/base/fellows'
import { seededRandom } from '@server/base/seededRandom'
import { findProduct } from '@server/shop/products'
import type { RoomEvent } from './events'
import { giftCatalogue } from './giftCatalogue'
import { isOver, listRoomsEverMade, type Room, secondsOnAir, startOf } from './rooms'

const gifts = giftCatalogue
  .filter(({ id }) => ['tea', 'inkstone', 'lamp'].includes(id))
  .map(({ id, name, priceCoin }) => ({ giftId: id, name, coin: priceCoin }))
const viewsPerSale = 400

/** Gifts that add up to the room's seeded coins, and a few sales of its goods. */
function listPastEvents(room: Room): RoomEvent[] {
  const draw = seededRandom(room.id)
  const pick = <Item>(items: Item[]) => items[draw(items.length) - 1]
  const events: RoomEvent[] = []
  const stamp = () => ({
    id: `${room.id}-past-${events.length}`,
    roomId: room.id,
    userId: pick(fellows).id,
    createdAt: new Date(startOf(room) + (300 + draw(secondsOnAir(room) - 300)) * 1000).toISOString(),
  })

  let coinsLeft = room.seeded.giftCoin
  while (coinsLeft >= gifts[0].coin) {
    const affordable = gifts.filter(({ coin }) => coin <= coinsLeft)
    const { coin, ...gift } = pick(affordable)
    events.push({ ...stamp(), ...gift, kind: 'gift', quantity: 1, totalCoin: coin })
    coinsLeft -= coin
  }

  const goods = room.productIds.flatMap((id) => findProduct(id) ?? [])
  for (let sold = 0; goods.length && sold < room.seeded.views / viewsPerSale; sold++) {
    const { id: productId, price: amount } = pick(goods)
    events.push({ ...stamp(), kind: 'sale', orderId: `${room.id}-${sold}`, productId, quantity: 1, amount })
  }
  return events.sort((one, other) => one.createdAt.localeCompare(other.createdAt))
}

/** Not of a room that was on air when the server started, though it may have ended since. */
export const firstEvents = () =>
  listRoomsEverMade()
    .filter((room) => isOver(room) && !room.seeded.online)
    .flatMap(listPastEvents)
