/** Progress from the viewer's perspective: waiting for them, in progress, successful, or over. */
export type Stage = 'mine' | 'moving' | 'done' | 'over'
