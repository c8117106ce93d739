import { confirm } from '@/platform/dialogs'

/** Servers trim what they store. */
const write = (value: unknown) =>
  JSON.stringify(value, (_, part) => (typeof part === 'string' ? part.trim() : part))

export const areSame = (one: unknown, other: unknown) => write(one) === write(other)

/** The fields that were changed here and elsewhere since they `began`, each to something else. */
export const listDisputed = <Form extends object>(
  mine: Form,
  began: Partial<Form>,
  latest: Form,
  areEqual: (one: Form[keyof Form], other: Form[keyof Form]) => boolean = areSame,
) =>
  (Object.keys(began) as (keyof Form)[]).filter(
    (name) =>
      !areEqual(mine[name], began[name]!) &&
      !areEqual(latest[name], began[name]!) &&
      !areEqual(mine[name], latest[name]),
  )

/** Asks whose changes meet others that were saved meanwhile, and resolves whether to take those. */
export const askForNewer = () =>
  confirm({
    title: '内容已在别处更新',
    message: '这里有你未保存的修改，而同一处内容已在别处保存过。要看新的内容，还是保留你的修改？',
    confirmText: '用新的',
    cancelText: '保留我的',
  })

/**
 * What was changed in a form since it was `loaded`, on top of the record as it is now: another phone may have saved it
 * meanwhile. Where both have changed a field, the person chooses. Without a `latest` record the form is sent as it is.
 */
export async function reviseForm<Form extends object>(
  form: Form,
  loaded: Form,
  latest: Form = loaded,
): Promise<Form> {
  const disputed = listDisputed(form, loaded, latest)
  const isNewWanted = disputed.length > 0 && (await askForNewer())
  const kept = (Object.keys(latest) as (keyof Form)[]).filter(
    (name) => !areSame(form[name], loaded[name]) && !(isNewWanted && disputed.includes(name)),
  )
  return { ...latest, ...Object.fromEntries(kept.map((name) => [name, form[name]])) }
}
