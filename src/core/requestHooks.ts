/** What the request client asks of modules that stand on it themselves. Each puts its own function here. */
export const requestHooks = {
  isOperationAllowed: (_path: string, _method: string, _body: unknown): boolean => true,
  reportApiError: (_path: string, _status: number, _code?: number | string): void => {},
  showRechargePrompt: (): void => {},
}
