/** An existing picture, passed to `mvr-upload` for editing. */
export interface UploadItem {
  url: string
  /** If false, `url` is a local path that is uploaded with the next pick. */
  isUploaded: boolean
}
