import { filmAddress } from '@server/catalogue/films'
import { addReceiptReader } from '@server/payments/apple/recovery'
import { needCourse } from './courses'

const lessonText = (title: string) =>
  `<p>本课讲“${title}”。先读原文三遍，再听讲解；不懂处记在书眉，隔日重读，往往自明。</p>
   <blockquote>学而时习之，不亦说乎。</blockquote>`

addReceiptReader('COURSE', (courseId, lessonId) => {
  const { title, intro, lessons } = needCourse(courseId, undefined)
  const lesson = lessons.find(({ id }) => id === lessonId)
  if (lesson)
    return lesson.freeTrial
      ? { title: lesson.title, videoUrl: filmAddress }
      : { title: lesson.title, content: lessonText(lesson.title) }
  return { title, content: `<p>${intro}</p>`, items: lessons.map(({ id, title }) => ({ id, title })) }
})
