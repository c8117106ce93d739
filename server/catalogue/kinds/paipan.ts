import { addCatalogueKind } from '@server/catalogue/catalogue'
import { chartTools } from '@server/catalogue/chartTools'

addCatalogueKind('paipan', {
  name: '排盘工具',
  records: () => chartTools.records,
  describe: ({ title, hint }, place) => ({ title, payload: { hint }, heat: 9000 - place * 1000 }),
})
