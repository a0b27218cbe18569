/** Changes between foreground and background. Opening a file chooser or the camera doesn't count. */
let isChoosing = false
let isIgnored = false

export async function whileChoosing<Chosen>(choose: () => Promise<Chosen>): Promise<Chosen> {
  isChoosing = true
  try {
    return await choose()
  } finally {
    isChoosing = false
  }
}

const onSight = (state: DocumentVisibilityState, listener: () => void) => {
  const changed = () => {
    if (document.visibilityState === state && !isIgnored) listener()
  }
  document.addEventListener('visibilitychange', changed)
  return () => document.removeEventListener('visibilitychange', changed)
}

if (typeof document !== 'undefined') {
  // The choice can end before or after the page is visible again, so only the state when it was hidden counts.
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'hidden') isIgnored = isChoosing
    else if (isIgnored) setTimeout(() => (isIgnored = false))
  })
}

/** Runs on each return to the app, not at its start. */
export const onShow = (listener: () => void) => onSight('visible', listener)
export const onHide = (listener: () => void) => onSight('hidden', listener)
