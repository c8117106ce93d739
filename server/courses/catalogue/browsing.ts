import { currentUser, describePerson, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { newestFirst } from '@server/base/records'
import { addCatalogueKind } from '@server/catalogue/catalogue'
import { noteView } from '@server/content/marks'
import { Hono } from 'hono'
import { countStudents, hasAccess, listEnrolledCourses } from './access'
import { type Course, courses, isListed, isOpenTo, needCourse, readCourse } from './courses'
import { describeCourse, describeLessons } from './describeCourse'

addCatalogueKind('course', {
  name: '课程',
  records: () => courses.records,
  describe(course) {
    const { title, intro, cover, teacherId, categoryLevel1, price, reason } = course
    const students = countStudents(course)
    return {
      title,
      subtitle: intro,
      cover: cover || undefined,
      authorId: teacherId,
      metric: { kind: 'students', value: students },
      payload: { category: categoryLevel1, price, free: price === 0 },
      reason,
      heat: students * 3,
    }
  },
  isPublic: isListed,
  admit: ({ id }, userId) => needCourse(id, userId),
  readText: ({ lessons }) => lessons.map(({ title }) => title),
})

export const routes = new Hono()

const listCourses = () => courses.records.filter(isListed)

const listCoursesOfCircle = (circleId: string, userId?: string) =>
  courses.records.filter(
    (course) => course.circleId === circleId && course.auditStatus === 'APPROVED' && isOpenTo(course, userId),
  )

const orders = new Map<string, (one: Course, other: Course) => number>([
  ['popular', (one, other) => countStudents(other) - countStudents(one)],
  ['newest', newestFirst],
  ['price-asc', (one, other) => one.price - other.price],
])
const recommendedFirst = (one: Course, other: Course) => Number(!!other.reason) - Number(!!one.reason)

const mentions = ({ title, intro, teacherId, lessons }: Course, keyword: string) =>
  [title, intro, describePerson(teacherId).nickname, ...lessons.map((lesson) => lesson.title)].some((text) =>
    text.toLowerCase().includes(keyword.toLowerCase()),
  )

routes.get('/courses', (c) => {
  const {
    circleId,
    instructorId,
    categoryLevel1,
    keyword = '',
    free,
    sort = '',
    minPrice,
    maxPrice,
  } = c.req.query()
  const [least, most] = [Number(minPrice ?? 0), free === 'true' ? 0 : Number(maxPrice ?? Infinity)]
  const found = (circleId ? listCoursesOfCircle(circleId, currentUser(c)?.id) : listCourses())
    .filter((course) => !instructorId || course.teacherId === instructorId)
    .filter((course) => !categoryLevel1 || course.categoryLevel1 === categoryLevel1)
    .filter((course) => course.price >= least && course.price <= most && mentions(course, keyword.trim()))
    .sort(orders.get(sort) ?? recommendedFirst)
  const { items, ...pagination } = cutPage(c, found.map(describeCourse))
  // A teacher's page reads the total from inside the answer.
  return c.json({
    ...success(instructorId ? { courses: items, total: pagination.total } : items),
    pagination,
  })
})

routes.get('/courses/category-tabs', (c) => {
  const names = listCourses().flatMap(({ categoryLevel1 }) => categoryLevel1 || [])
  const tabs = [...new Set(names)].map((name) => ({
    name,
    count: names.filter((one) => one === name).length,
  }))
  return c.json(success(tabs.sort((one, other) => other.count - one.count)))
})

routes.get('/courses/flash-sale', (c) => {
  const reduced = listCourses()
    .map(describeCourse)
    .flatMap(({ id, title, cover, user, price, originalPrice = 0, studentCount, categoryLevel1 }) =>
      price > 0 && originalPrice > price
        ? {
            id,
            title,
            cover,
            instructor: user.nickname,
            originalPrice,
            salePrice: price,
            discount: Math.round((price / originalPrice) * 100),
            students: studentCount,
            category: categoryLevel1,
          }
        : [],
    )
  return c.json(success({ sessions: [{ id: 'active', label: '今日' }], courses: reduced }))
})

routes.get('/courses/my', (c) => {
  const targetId = c.req.query('targetId')
  const own = listEnrolledCourses(needUser(c).id).filter(({ id }) => !targetId || id === targetId)
  const { items, ...page } = cutPage(c, own)
  return c.json(success({ ...page, courses: items.map((course) => ({ course: describeCourse(course) })) }))
})

routes.get('/courses/:id', (c) => {
  const course = readCourse(c)
  noteView(currentUser(c)?.id, 'course', course.id)
  const intro = `${course.intro}\n${course.description}`.trim()
  return c.json(success({ ...describeCourse(course), intro, chapters: describeLessons(course) }))
})

routes.get('/courses/:id/chapters', (c) => c.json(success(describeLessons(readCourse(c)))))

routes.get('/courses/:id/access', (c) =>
  c.json(success({ hasAccess: hasAccess(currentUser(c), readCourse(c)) })),
)
