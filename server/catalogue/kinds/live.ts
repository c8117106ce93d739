import { addCatalogueKind } from '@server/catalogue/catalogue'
import { filmAddress } from '@server/catalogue/films'
import { lives } from '@server/catalogue/lives'

addCatalogueKind('live', {
  name: '直播',
  records: () => lives.records,
  describe: ({ title, intro, hostId, status, scheduledTime, viewerCount }) => ({
    title,
    subtitle: intro,
    authorId: hostId,
    payload: {
      status,
      isLive: status === 'live',
      scheduledTime,
      replayUrl: status === 'replay' ? filmAddress : undefined,
    },
    heat: viewerCount * (status === 'live' ? 12 : 2),
  }),
  otherTypes: ['LIVE_ROOM'],
})
