import { addCatalogueKind } from '@server/catalogue/catalogue'
import { filmAddress } from '@server/catalogue/films'
import { videos } from '@server/catalogue/videos'

addCatalogueKind('video', {
  name: '视频',
  records: () => videos.records,
  describe: ({ title, intro, authorId, duration, playCount }) => ({
    title,
    subtitle: intro,
    authorId,
    payload: { duration, videoUrl: filmAddress },
    heat: playCount / 4,
  }),
})
