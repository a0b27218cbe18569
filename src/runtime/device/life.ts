/** Changes between foreground and background. Opening a file chooser or the camera doesn't count. */
let choosing = false
let unseen = false

export async function whileChoosing<Chosen>(choose: () => Promise<Chosen>): Promise<Chosen> {
  choosing = true
  try {
    return await choose()
  } finally {
    choosing = false
  }
}

const onSight = (state: DocumentVisibilityState, listener: () => void) => {
  const changed = () => {
    if (document.visibilityState === state && !unseen) listener()
  }
  document.addEventListener('visibilitychange', changed)
  return () => document.removeEventListener('visibilitychange', changed)
}

if (typeof document !== 'undefined') {
  // The choice can end before or after the page is visible again, so only the state when it was hidden counts.
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'hidden') unseen = choosing
    else if (unseen) setTimeout(() => (unseen = false))
  })
}

/** Runs on each return to the app, not at its start. */
export const onShow = (listener: () => void) => onSight('visible', listener)
export const onHide = (listener: () => void) => onSight('hidden', listener)
