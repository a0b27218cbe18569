export const blankRelease = {
  id: 0,
  version_name: '',
  /** Unix seconds. */
  create_time: 0,
  content: '',
}

export type Release = typeof blankRelease
