import { stripVTControlCharacters } from 'node:util'
import type { Reporter, TestCase, TestResult } from '@playwright/test/reporter'

/** Reporter for logs: prints each failure as it happens. Details follow at the end. */
export default class Failures implements Reporter {
  printsToStdio = () => false

  onTestEnd({ title, location, expectedStatus }: TestCase, { status, error }: TestResult) {
    if (status === expectedStatus || status === 'skipped') return
    const [reason = status] = error?.message?.split('\n') ?? []
    console.log(
      `\n✗ ${location.file.replace(/.*[\\/](?=tests[\\/])/, '')}:${location.line} ${title}: ${stripVTControlCharacters(reason)}`,
    )
  }
}
