import { agents } from '@server/catalogue/agents'
import { addCatalogueKind } from '@server/catalogue/catalogue'

addCatalogueKind('agent', {
  name: '智能体',
  records: () => agents.records,
  describe: ({ name, description, category, question }, place) => ({
    title: name,
    subtitle: description,
    payload: { category, question },
    heat: 4000 - place * 300,
  }),
  otherTypes: ['BOT'],
})
