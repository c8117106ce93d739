import { describePerson } from '@server/base/accounts'
import { addDeskPanel } from '@server/base/deskPanels'
import type { Room } from '@server/live/rooms/rooms'
import { html } from 'hono/html'
import { isConnected, listEncoderRooms } from './encoders'

function drawEncoder(room: Room) {
  const [state, answer, action] = isConnected(room)
    ? ['正在推流', 'disconnect', '断开推流']
    : ['未推流', 'connect', '开始推流']
  return html`<article aria-label="${room.title}">
  <strong>${room.title}</strong><br />
  ${describePerson(room.hostId).nickname} · ${room.status === 'LIVING' ? '直播中' : '待开播'} · ${state}
  <form method="post" action="/api/v1/dev/encoder/${room.id}"><button name="answer" value="${answer}">${action}</button></form>
</article>`
}

addDeskPanel(
  '推流端',
  () => html`<p>在这里扮演主播电脑上的推流软件。开播后，观众看到的是一段样片。</p>
${listEncoderRooms().map(drawEncoder)}`,
)
