/** The app comes to the front and goes to the back. A file chooser or camera in between is no such change. */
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
  // Camera and album can end before or after the page is seen again, so only the way out decides.
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'hidden') unseen = choosing
    else if (unseen) setTimeout(() => (unseen = false))
  })
}

/** Hears each return to the app, not its start. */
export const onShow = (listener: () => void) => onSight('visible', listener)
export const onHide = (listener: () => void) => onSight('hidden', listener)
