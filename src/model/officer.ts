/** The platform's contact for a subject, such as joining the joint operation. */
export const blankOfficer = {
  id: 0,
  head_image: '',
  wechat_name: '',
  wechat_code_image: '',
  wechat_number: '',
  phone: '',
}

export type Officer = typeof blankOfficer
