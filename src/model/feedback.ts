/** Feedback to the platform, and its reply. Times in Unix seconds. */
export const blankFeedback = {
  id: 0,
  subAccount: { name: '', head_image: '' },
  create_time: 0,
  content: '',
  gallery: [{ path: '' }],
  process_content: '',
  update_time: 0,
}

export type Feedback = typeof blankFeedback
