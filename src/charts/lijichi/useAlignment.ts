import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { roundHeading } from '@/charts/compass/bearings'
import { usePlateTurn } from '@/charts/compass/usePlateTurn'
import { toast } from '@/platform/dialogs'
import { type LocalFile, pickImages, readImageSize, releaseFile } from '@/platform/pickers'

/** Where the floor plan lies: pixels from the middle of the stage, and degrees clockwise. */
export interface FloorPlanTransform {
  x: number
  y: number
  scale: number
  rotate: number
}

/** Left or out, right or in. */
type Way = -1 | 1

const untouched: FloorPlanTransform = { x: 0, y: 0, scale: 1, rotate: 0 }

/** Brings a compass plate and a floor plan into line: one of the two moves at a time. The plan never leaves the device. */
export function useAlignment(startHeading: number) {
  const { heading, turn, turnTo } = usePlateTurn(startHeading)
  const isLocked = ref(false)
  const plan = shallowRef<LocalFile>()
  const placement = reactive({ ...untouched })
  const isMovingPlan = ref(false)

  function replacePlan(picture?: LocalFile) {
    if (plan.value) releaseFile(plan.value)
    plan.value = picture
  }
  onScopeDispose(replacePlan)

  async function pickPlan() {
    const [picture] = await pickImages().catch(() => [])
    if (!picture) return
    try {
      await readImageSize(picture.path)
    } catch {
      releaseFile(picture)
      return void toast('无法读取这张图片，请换一张')
    }
    replacePlan(picture)
    Object.assign(placement, untouched)
    isMovingPlan.value = true
    isLocked.value = true
  }

  function switchMode() {
    if (plan.value) isMovingPlan.value = !isMovingPlan.value
    else void toast('请先上传户型图')
  }

  function turnPlate(degrees: number) {
    if (!isLocked.value) turnTo(heading.value + degrees)
  }

  function turnPlan(degrees: number) {
    placement.rotate += degrees
  }

  function step(way: Way) {
    if (isMovingPlan.value) turnPlan(4 * way)
    else if (isLocked.value) void toast('盘面已锁定')
    else turnPlate(2 * way)
  }

  return reactive({
    heading: computed(() => roundHeading(heading.value)),
    turn,
    isLocked,
    plan,
    placement,
    isMovingPlan,
    pickPlan,
    switchMode,
    turnPlate,
    turnPlan,
    step,
    toggleLock() {
      isLocked.value = !isLocked.value
    },
    movePlan(x: number, y: number) {
      placement.x += x
      placement.y += y
    },
    zoomPlan(way: Way) {
      placement.scale = Math.min(4, Math.max(0.3, Math.round(placement.scale * 10 + way) / 10))
    },
  })
}

export type Alignment = ReturnType<typeof useAlignment>
