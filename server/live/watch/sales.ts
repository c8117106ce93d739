import { bookSale } from '@server/live/office/earnings'
import { listEvents, recordEvent, roomEvents } from '@server/live/rooms/events'
import { listRoomsEverMade } from '@server/live/rooms/rooms'
import type { Order } from '@server/orders/order'
import { onOrderPaid, onOrderUndone } from '@server/orders/orders'

const findSourceRoom = ({ sourceContentType, sourceContentId }: Order) =>
  listRoomsEverMade().find(({ id }) => sourceContentType === 'LIVE' && id === sourceContentId)

// The buyer names the room, so it counts only for goods that the room really offers, and not for its own host.
onOrderPaid((order) => {
  const { id: orderId, userId, targetId: productId, quantity, payAmount: amount } = order
  const room = findSourceRoom(order)
  if (!room?.productIds.includes(productId) || room.status === 'WAITING' || room.hostId === userId) return
  recordEvent(room, userId, { kind: 'sale', orderId, productId, quantity, amount })
  bookSale(room, { orderId, amount })
})

onOrderUndone((order) => {
  const room = findSourceRoom(order)
  const sale = room && listEvents(room, 'sale').find(({ orderId }) => orderId === order.id)
  if (!sale) return
  roomEvents.remove((event) => event === sale)
  bookSale(room, sale, true)
})
