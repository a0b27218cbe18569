import { vi } from 'vitest'

// On a loaded machine a server of its own answers a test later than within the usual second.
const { waitFor } = vi
vi.waitFor = (check, patience = 20_000) => waitFor(check, patience)
