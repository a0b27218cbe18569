/** A picture that a host hands over for editing. */
export interface UploadItem {
  url: string
  /** Otherwise `url` is a local path, which is sent with the next pick. */
  isUploaded: boolean
}
