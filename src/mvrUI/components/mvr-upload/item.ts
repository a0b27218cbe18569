/** One picture of an uploader, in the order shown. */
export interface UploadItem {
  /** The picked file until the server has stored it, then the server's address. */
  url: string
  /** Length of the progress bar in rpx. */
  progressWidth?: number
  isUploaded: boolean
  /** Sent again with the next pick. */
  failed?: boolean
}
