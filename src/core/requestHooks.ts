/** What the start of the app puts behind the request client: without it, as in most tests, failures are not counted. */
export const requestHooks = {
  reportApiError: (_path: string, _status: number, _code?: number | string): void => {},
}
