/** How far something is, seen by who reads it: it waits for him, is on its way, has gone well, or is over. */
export type Stage = 'mine' | 'moving' | 'done' | 'over'
