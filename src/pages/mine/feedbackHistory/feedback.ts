/** What the account told the platform, and what that answered. Times are Unix seconds. */
export interface Feedback {
  id: number
  subAccount?: { name?: string; head_image?: string } | null
  create_time: number
  content: string
  gallery?: { path: string }[] | null
  process_content?: string
  update_time: number
}
