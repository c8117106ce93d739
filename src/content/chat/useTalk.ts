import {
  type MaybeRefOrGetter,
  onScopeDispose,
  proxyRefs,
  type Ref,
  reactive,
  ref,
  toValue,
  watch,
} from 'vue'
import { failureText } from '@/core/server/apiAnswer'
import { getAccountRevision, getCurrentUserId, onSessionChange } from '@/core/session/session'
import { findFirstHelp } from './firstHelp'
import type { AgentHandoffCard } from './handOff'
import { readKeptTalk, writeKeptTalk } from './keptTalk'
import { type ChatTurn, isCard, type TalkMessage, toChatTurn } from './talkMessage'

/** One question on its way. */
export interface Turn<Message> {
  question: string
  /** As it stands in the list: an answer that comes in pieces is written into its `content`. */
  answer: Message
  /** All that was said before the question. */
  history: ChatTurn[]
  /** The failure after which the question is asked again. */
  failed?: Message
  /** False once the talk has been cleared, stopped or left: nothing of this turn is shown then. */
  isCurrent(): boolean
}

/** A text, or the fields of a message. */
type Said<Message> = string | Partial<Message>

export interface TalkOptions<Message> {
  /** Under which the talk is kept on the device: who answers, and about what. */
  name: MaybeRefOrGetter<string>
  /** The server remembers what has been said, and the page brings it back with `restart`. */
  isRemembered?: boolean
  answer(question: string, turn: Turn<Message>): Promise<Said<Message> | undefined>
  /** What stands in the answer's place; nothing leaves the question unanswered. Else the error's message. */
  describeFailure?(error: Error, turn: Turn<Message>): Said<Message> | undefined
  /** Says no, and why, to a visitor for example. The question then stays in the field. */
  mayAsk?(): boolean
  /** A card that is shown instead of asking: see `routeQuestionToAgent`. */
  handOff?(question: string): AgentHandoffCard | undefined
  /** Shows a whole answer as if it were being written: so many characters every so many milliseconds. */
  reveal?: { characters: number; every: number }
  /** The first message. */
  welcome?(): string
}

export type Talk<Message extends TalkMessage = TalkMessage> = ReturnType<typeof useTalk<Message>>

export const welcomeId = 'welcome'

/**
 * A talk with a machine, one question at a time; `TalkView` draws it. It belongs to whoever is signed in, and begins
 * anew for the next person. Who has to sign in on the way comes back to it; leaving the page ends it, but for the text in
 * the field.
 *
 *     const talk = useTalk({ name: 'guide', answer: async (question, { history }) => (await api.ask(question, history)).answer })
 */
export function useTalk<Message extends TalkMessage = TalkMessage>(options: TalkOptions<Message>) {
  const { mayAsk = () => true, describeFailure = (error) => failureText(error, '请稍后再试') } = options
  const messages = ref([]) as Ref<Message[]>
  const draft = ref('')
  let kept = readKeptTalk<Message>(toValue(options.name))
  const isBusy = ref(false)
  const askedAt = ref(0)
  let running: Turn<Message> | undefined
  let finishReveal: (() => void) | undefined
  let count = 0

  const fieldsOf = (said: Said<Message>) => (typeof said === 'string' ? { content: said } : said)
  const create = (said: Said<Message>) =>
    reactive({
      id: `said-${++count}`,
      isSelf: false,
      content: '',
      timestamp: Date.now(),
      ...fieldsOf(said),
    }) as Message

  /** At the end, or above another message. */
  function add(said: Said<Message>, before?: Message): Message {
    const message = create(said)
    const place = before ? messages.value.indexOf(before) : -1
    messages.value.splice(place < 0 ? messages.value.length : place, 0, message)
    return message
  }

  function remove(message: Message) {
    messages.value = messages.value.filter((one) => one !== message)
  }

  function keep(changes: Partial<typeof kept>) {
    Object.assign(kept, changes)
    writeKeptTalk(toValue(options.name), kept)
  }

  /** The question at the end has its answer. */
  const keepTalk = () => keep({ asked: '', said: options.isRemembered ? [] : [...messages.value] })

  function reveal(message: Message, { characters, every }: { characters: number; every: number }) {
    const text = message.content
    Object.assign(message, { content: '', isStreaming: true })
    return new Promise<void>((resolve) => {
      const timer = setInterval(() => {
        if (message.content === text) finishReveal?.()
        else message.content = text.slice(0, message.content.length + characters)
      }, every)
      finishReveal = () => {
        clearInterval(timer)
        finishReveal = undefined
        message.content = text
        resolve()
      }
    })
  }

  async function runTurn(question: string, history: ChatTurn[], failed?: Message) {
    const answer = add({ isStreaming: true } as Partial<Message>)
    const turn: Turn<Message> = { question, answer, history, failed, isCurrent: () => running === turn }
    running = turn
    isBusy.value = true
    askedAt.value = Date.now()
    try {
      const said = await options.answer(question, turn)
      if (!turn.isCurrent()) return
      Object.assign(answer, fieldsOf(said ?? {}), { isStreaming: false })
      keepTalk() // whole: it may have been paid, and not everybody waits for its last letter
      if (options.reveal) await reveal(answer, options.reveal)
    } catch (error) {
      if (!turn.isCurrent()) return
      const said = describeFailure(error as Error, turn)
      const failure = { isStreaming: false, isError: true, failedQuery: question }
      if (said) Object.assign(answer, failure, fieldsOf(said))
      else remove(answer)
      // A visitor who was refused may be on the way to sign in, and a reload ends what is on its way before it ends the
      // page: the question is then found in the field, unless the talk itself is kept here with it.
      if (!options.isRemembered && (!said || getCurrentUserId())) keepTalk()
    }
    if (!turn.isCurrent()) return
    answer.isStreaming = false
    running = undefined
    isBusy.value = false
  }

  const listTurns = () => messages.value.filter((one) => one.id !== welcomeId && !isCard(one)).map(toChatTurn)

  /**
   * Asks what is in the field; or this text, and then what is being typed stays. A question with `fields` of its own is
   * never handed off. While another one is being answered, it waits in the empty field.
   */
  async function ask(text?: string, fields?: Partial<Message>): Promise<void> {
    const question = (text ?? draft.value).trim()
    if (isBusy.value && question !== running?.question) draft.value ||= question
    if (!question || isBusy.value) return
    // Neither an account nor a price nor another agent stands before this answer.
    const help = findFirstHelp(question)
    if (!help && !mayAsk()) return
    const last = messages.value.at(-1)
    if (last?.failedQuery === question) {
      if (text === undefined) draft.value = ''
      return repeat(last, question) // typed anew instead of tapped: what was paid for it still counts
    }
    const history = listTurns()
    add({ isSelf: true, content: question, ...fields } as Partial<Message>)
    keep({ asked: question })
    if (text === undefined) draft.value = ''
    const card = help || fields ? undefined : options.handOff?.(question)
    if (help) add(help)
    else if (card) add({ type: 'agent-route-card', payload: card } as Partial<Message>)
    else return runTurn(question, history)
    keepTalk()
  }

  /** The failure goes, and its question stays where it is. */
  function repeat(failed: Message, question: string): Promise<void> {
    remove(failed)
    const history = listTurns()
    if (history.at(-1)?.content === question) history.pop()
    return runTurn(question, history, failed)
  }

  async function askAgain(failed: Message): Promise<void> {
    const question = failed.failedQuery
    if (question && !isBusy.value && mayAsk()) await repeat(failed, question)
  }

  /** An answer that has come is shown whole; one that has not is no longer waited for. */
  function stop() {
    finishReveal?.()
    if (running?.answer.content) running.answer.isStreaming = false
    else if (running) remove(running.answer)
    running = undefined
    isBusy.value = false
  }

  function begin(first: Said<Message>[]) {
    stop()
    const welcome = options.welcome ? [{ id: welcomeId, content: options.welcome() } as Partial<Message>] : []
    messages.value = (first.length ? first : welcome).map(create)
  }

  /** Begins with these messages, such as those that the server remembers; without any, with the welcome. */
  function restart(first: Said<Message>[] = []) {
    begin(first)
    keep({ asked: '', said: [] })
    // It has been answered while the page was away.
    if (draft.value && messages.value.findLast(({ isSelf }) => isSelf)?.content === draft.value)
      draft.value = ''
  }

  let visitor = getCurrentUserId()
  function bringBack() {
    visitor = getCurrentUserId()
    kept = readKeptTalk(toValue(options.name))
    const { asked, draft: typed, said } = kept
    begin(
      said.map(({ id, ...fields }) => (id === welcomeId ? { id, ...fields } : fields) as Partial<Message>),
    )
    draft.value = [...new Set([asked, typed])].filter(Boolean).join('\n')
    keep({ asked: '', draft: draft.value })
  }
  bringBack()
  watch(() => toValue(options.name), bringBack, { flush: 'sync' })
  watch(draft, (typed) => keep({ draft: typed }), { flush: 'sync' })

  let account = getAccountRevision()
  const stopListening = onSessionChange(() => {
    if (account !== getAccountRevision()) bringBack()
    account = getAccountRevision()
  })
  onScopeDispose(() => {
    stopListening()
    stop()
    // Otherwise the page was closed by a sign-in, or on the way to one.
    if (visitor === getCurrentUserId()) keep({ said: [] })
  })

  /** What the person types. */
  function write(text: string) {
    draft.value = text
  }

  let offered = ''
  let typedBefore = ''
  /** Writes a question into the field, after what the person has typed and in place of one that was offered before. */
  function offer(question: string) {
    if (draft.value !== offered) typedBefore = draft.value
    offered = draft.value = [typedBefore, question].filter(Boolean).join('\n')
  }

  return proxyRefs({
    messages,
    draft,
    isBusy,
    askedAt,
    write,
    offer,
    ask,
    askAgain,
    add,
    stop,
    restart,
    listTurns,
  })
}
