import { onScopeDispose, proxyRefs, type Ref, reactive, ref } from 'vue'
import { getAccountRevision, onSessionChange } from '@/core/session/session'
import { findFirstHelp } from './firstHelp'
import type { AgentHandoffCard } from './handOff'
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
 * anew for the next person.
 *
 *     const talk = useTalk({ answer: async (question, { history }) => (await api.ask(question, history)).answer })
 */
export function useTalk<Message extends TalkMessage = TalkMessage>(options: TalkOptions<Message>) {
  const { mayAsk = () => true, describeFailure = (error) => error.message || '请稍后再试' } = options
  const messages = ref([]) as Ref<Message[]>
  const draft = ref('')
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

  function reveal(
    message: Message,
    text: string,
    { characters, every }: { characters: number; every: number },
  ) {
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
      const { content = answer.content, ...fields } = fieldsOf(said ?? {})
      Object.assign(answer, fields)
      if (options.reveal) await reveal(answer, content, options.reveal)
      else answer.content = content
    } catch (error) {
      if (!turn.isCurrent()) return
      const said = describeFailure(error as Error, turn)
      if (said) Object.assign(answer, { isError: true, failedQuery: question }, fieldsOf(said))
      else remove(answer)
    }
    if (!turn.isCurrent()) return
    answer.isStreaming = false
    running = undefined
    isBusy.value = false
  }

  const listTurns = () => messages.value.filter((one) => one.id !== welcomeId && !isCard(one)).map(toChatTurn)

  /** Asks what is in the field, or this text. A question with `fields` of its own is never handed off. */
  async function ask(text = draft.value, fields?: Partial<Message>): Promise<void> {
    const question = text.trim()
    if (!question || isBusy.value) return
    // Neither an account nor a price nor another agent stands before this answer.
    const help = findFirstHelp(question)
    if (!help && !mayAsk()) return
    const history = listTurns()
    add({ isSelf: true, content: question, ...fields } as Partial<Message>)
    draft.value = ''
    if (help) return void add(help)
    const card = fields ? undefined : options.handOff?.(question)
    if (card) add({ type: 'agent-route-card', payload: card } as Partial<Message>)
    else await runTurn(question, history)
  }

  /** The failure goes, and its question stays where it is. */
  async function askAgain(failed: Message): Promise<void> {
    const question = failed.failedQuery
    if (!question || isBusy.value || !mayAsk()) return
    remove(failed)
    const history = listTurns()
    if (history.at(-1)?.content === question) history.pop()
    await runTurn(question, history, failed)
  }

  /** An answer that has come is shown whole; one that has not is no longer waited for. */
  function stop() {
    finishReveal?.()
    if (running?.answer.content) running.answer.isStreaming = false
    else if (running) remove(running.answer)
    running = undefined
    isBusy.value = false
  }

  /** Begins with these messages, such as those that the server remembers; without any, with the welcome. */
  function restart(first: Said<Message>[] = []) {
    stop()
    const welcome = options.welcome ? [{ id: welcomeId, content: options.welcome() } as Partial<Message>] : []
    messages.value = (first.length ? first : welcome).map(create)
  }
  restart()

  let account = getAccountRevision()
  const stopListening = onSessionChange(() => {
    if (account !== getAccountRevision()) restart()
    account = getAccountRevision()
  })
  onScopeDispose(() => {
    stopListening()
    stop()
  })

  /** Puts a text into the field, and sends nothing. */
  function write(text: string) {
    draft.value = text
  }

  return proxyRefs({ messages, draft, isBusy, askedAt, write, ask, askAgain, add, stop, restart })
}
