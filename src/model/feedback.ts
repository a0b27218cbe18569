/** What the account told the platform, and what that answered. Times are Unix seconds. */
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
