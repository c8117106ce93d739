/** What was changed since `loaded`, on top of the record as it is now: another tab may have saved it meanwhile. */
export function reviseClient<Form extends object>(form: Form, loaded: Form, latest: Form): Form {
  const names = Object.keys(latest) as (keyof Form)[]
  const changed = names.filter((name) => form[name] !== loaded[name])
  return { ...latest, ...Object.fromEntries(changed.map((name) => [name, form[name]])) }
}
