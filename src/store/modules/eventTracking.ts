import { defineStore } from 'pinia'
import { trackEvent } from '@/utils/tracking'

export interface EventTrace {
  /** Five-digit code of the screen or action. */
  eventID: string | number
  ext: Record<string, unknown>
}

/** Usage statistics for the platform. */
export const useEventTracking = defineStore('eventTracking', () => ({
  async updateEventTrace({ eventID, ext }: EventTrace) {
    await trackEvent(eventID, ext)
  },
}))
