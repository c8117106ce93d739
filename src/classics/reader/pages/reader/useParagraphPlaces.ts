import { nextTick, onScopeDispose, type Ref, ref } from 'vue'
import { useTicket } from '@/core/page/useTicket'
import { wait } from '@/core/page/wait'
import { scrollPageTo, showInPage } from '@/platform/pageStack/scrolling'

/** In pixels from the top of the screen: what ends above this line is hidden by the title bar, or nearly. */
const sightLine = 100
/** Where a paragraph comes to stand that one has jumped to: the one before it ends above the line of sight. */
const readingLine = 104

/** Where the paragraphs stand on the screen. */
export function useParagraphPlaces(root: Readonly<Ref<HTMLElement | null>>) {
  /** The paragraph that one has just jumped to. */
  const highlighted = ref<number>()
  const takeTicket = useTicket()
  let fading: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(fading))

  const listBlocks = () => [...(root.value?.querySelectorAll('.paragraph') ?? [])]

  /** A position beyond the last paragraph is a number of pixels. */
  async function scrollToParagraph(position: number): Promise<void> {
    const isValid = takeTicket()
    await nextTick()
    await wait(250) // for the page to slide in, or a sheet out
    if (!isValid() || !root.value) return
    const block = listBlocks()[position]
    if (!block) return scrollPageTo(root.value, position)
    showInPage(block, readingLine)
    highlighted.value = position
    clearTimeout(fading)
    fading = setTimeout(() => (highlighted.value = undefined), 3000)
  }

  /** For when other paragraphs take the place of these. */
  function forget(): void {
    takeTicket()
    highlighted.value = undefined
  }

  const findFirstInSight = () =>
    Math.max(
      0,
      listBlocks().findIndex((block) => block.getBoundingClientRect().bottom > sightLine),
    )

  /** Call it before the type changes its size: the line that was being read stays where it is. */
  async function holdPlace(): Promise<void> {
    const block = listBlocks()[findFirstInSight()]
    if (!block) return
    const { top, height } = block.getBoundingClientRect()
    if (top > readingLine + 1) return // a scroll may stop beside a pixel
    await nextTick()
    const growth = block.getBoundingClientRect().height / height
    showInPage(block, sightLine - (sightLine - top) * growth, 'instant')
  }

  return { highlighted, scrollToParagraph, forget, findFirstInSight, holdPlace }
}
