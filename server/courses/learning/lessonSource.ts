import { addSource } from '@server/ai/passages'
import { findAccount } from '@server/base/accounts'
import { toTarget } from '@server/catalogue/catalogue'
import { hasAccess } from '@server/courses/catalogue/access'
import { courses } from '@server/courses/catalogue/courses'

addSource('lessons', async (askerId) => {
  const { listParagraphs } = await import('./lessonTexts')
  const asker = findAccount(askerId ?? '')
  return courses.records
    .filter((course) => hasAccess(asker, course))
    .flatMap(({ id, lessons }) =>
      lessons.flatMap((lesson) =>
        listParagraphs(lesson).map((text) => ({ ...toTarget('course', id), source: lesson.title, text })),
      ),
    )
})
