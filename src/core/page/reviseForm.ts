import { askForNewer } from './useRevisedForm'

/**
 * What was changed in a short form since it was `loaded`, on top of the record as it is now: another phone may have saved
 * it meanwhile. Where both have changed a field, the person chooses. Without a `latest` record the form is sent as it is.
 */
export async function reviseForm<Form extends Record<keyof Form, string>>(
  form: Form,
  loaded: Form,
  latest: Form = loaded,
): Promise<Form> {
  const names = Object.keys(latest) as (keyof Form)[]
  const changed = names.filter((name) => form[name] !== loaded[name])
  const disputed = changed.filter((name) => ![loaded[name], form[name].trim()].includes(latest[name]))
  const isNewWanted = disputed.length > 0 && (await askForNewer())
  const kept = changed.filter((name) => !isNewWanted || !disputed.includes(name))
  return { ...latest, ...Object.fromEntries(kept.map((name) => [name, form[name]])) }
}
