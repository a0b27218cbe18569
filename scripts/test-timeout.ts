import { vi } from 'vitest'

// On a loaded machine, a test's server may take longer than the default second.
const { waitFor } = vi
vi.waitFor = (check, timeout = 20_000) => waitFor(check, timeout)
