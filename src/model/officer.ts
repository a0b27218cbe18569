/** Who on the platform's side answers for a subject, such as joining the joint operation. */
export interface Officer {
  id?: number
  head_image: string
  wechat_name: string
  wechat_code_image: string
  wechat_number: string
  phone: string
}
