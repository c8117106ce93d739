import type { OfflineCourse } from '@/business/offline/offlineRecords'
import type { CoursePlan } from '@/business/offline/ownerRecords'
import { countRegistered } from '@/business/offline/vocabulary'
import { formatDate, readCount, readMoney, toLeadingAmount } from '@/core/format'

/** An empty price is none. */
const readPrice = (typed: string) => readMoney(typed.trim() || '0')

export const createCourseForm = () => ({
  /** Empty for a new course. */
  id: '',
  title: '',
  intro: '',
  teacherId: '',
  price: '',
  maxStudents: '',
  date: formatDate(Date.now()),
  startTime: '09:00',
  endTime: '17:00',
  location: '',
})

export type CourseForm = ReturnType<typeof createCourseForm>

export const isComplete = ({ title, maxStudents, date, startTime, endTime, location }: CourseForm) =>
  [title, maxStudents, date, startTime, endTime, location].every(Boolean)

/** What is wrong with the figures, by field. */
export function findBadFigures({ price, maxStudents }: CourseForm) {
  return {
    price: readPrice(price) === undefined ? '请填写数字，免费填 0' : undefined,
    maxStudents: readCount(maxStudents, 1) ? undefined : '请填写整数',
  }
}

export function findEditObstacle(course: OfflineCourse): string | undefined {
  if (countRegistered(course) > 0) return '已有学员报名，为保护学员权益不可编辑'
  return Date.parse(course.startTime) > Date.now() ? undefined : '课程已开课或已结束，不可编辑'
}

/** The server reads the form's times as Beijing's; in the phone's own zone each edit abroad would move the course. */
const onStationClock = (time: string) => new Date(Date.parse(time) + 8 * 3_600_000).toJSON() ?? ''

export const toCourseForm = (course: OfflineCourse): CourseForm => ({
  id: course.id,
  title: course.title,
  intro: course.intro ?? '',
  teacherId: course.teacherId ?? '',
  price: String(toLeadingAmount(course.price)),
  maxStudents: String(course.maxStudents),
  date: onStationClock(course.startTime).slice(0, 10),
  startTime: onStationClock(course.startTime).slice(11, 16),
  endTime: onStationClock(course.endTime).slice(11, 16),
  location: course.location ?? '',
})

export const toCoursePlan = ({ id, date, ...form }: CourseForm): CoursePlan => ({
  ...form,
  price: readPrice(form.price) ?? 0,
  maxStudents: readCount(form.maxStudents) ?? 0,
  startTime: `${date}T${form.startTime}:00`,
  endTime: `${date}T${form.endTime}:00`,
})
