import { addCatalogueKind } from '@server/catalogue/catalogue'
import { courses } from '@server/catalogue/courses'

addCatalogueKind('course', {
  name: '课程',
  records: () => courses.records,
  describe: ({ title, intro, teacherId, price, studentCount, reason }) => ({
    title,
    subtitle: intro,
    authorId: teacherId,
    metric: { kind: 'students', value: studentCount },
    payload: { price, free: price === 0 },
    reason,
    heat: studentCount * 3,
  }),
  readText: ({ lessons }) => lessons.map(({ title }) => title),
})
