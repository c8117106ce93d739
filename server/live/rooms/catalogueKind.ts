import { addCatalogueKind } from '@server/catalogue/catalogue'
import { needMayComment } from '@server/live/console/moderation'
import { countShownOnline, settingsOf } from '@server/live/office/settings'
import { mapLiveStatus } from '@/live/service/liveRoom'
import { countOnline } from './audience'
import { describeBooking } from './bookings'
import { countFigures } from './events'
import { maySee, needRoom, type Room, replayUrlOf, rooms } from './rooms'

function measureHeat(room: Room): number {
  if (room.status === 'LIVING') return countOnline(room) * 12
  return 2 * (room.status === 'WAITING' ? describeBooking(room).bookingCount : countFigures(room).views)
}

addCatalogueKind('live', {
  name: '直播',
  otherTypes: ['LIVE_ROOM'],
  records: () => rooms.records,
  describe: (room) => ({
    title: room.title,
    subtitle: room.description.split('\n')[0],
    cover: room.cover,
    authorId: room.hostId,
    payload: {
      status: mapLiveStatus(room.status),
      isLive: room.status === 'LIVING',
      viewerCount: countShownOnline(room, undefined) || undefined,
      scheduledTime: room.startTime,
      replayUrl: replayUrlOf(room),
    },
    heat: measureHeat(room),
  }),
  isPublic: (room) => room.status !== 'ENDED' && maySee(room, undefined),
  admit: ({ id }, userId) => void needRoom(id, userId),
  admitComment: needMayComment,
  isAttended: (room) => room.status === 'LIVING' && !settingsOf(room.hostId).notify.comment,
})
