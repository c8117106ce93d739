import { configure, getConfig } from '@testing-library/dom'
import '@/platform/dialogWidgets' // the app loads them with its first message, which a test would have to wait for

// Only for tests that look at a screen: what this file loads takes longer than many a test that only calculates.
configure(({ getElementError }) => ({
  // On a fresh clone, the first page of a test file waits for its code and the server's to be compiled.
  asyncUtilTimeout: 30_000,
  // Each look for what is not there yet would print the whole page. Only the last one's failure is read.
  getElementError: (message, container) =>
    Reflect.get(getConfig(), '_disableExpensiveErrorDiagnostics')
      ? new Error(message ?? '')
      : getElementError(message, container),
}))
