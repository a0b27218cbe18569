import { defineStore } from 'pinia'
import { leaveTrace } from '@/utils/trace'

export interface EventTrace {
  /** Five-digit code of the screen or action. */
  eventID: string | number
  ext: Record<string, unknown>
}

/** Usage statistics for the platform. */
export const useEventTracking = defineStore('eventTracking', () => ({
  async updateEventTrace({ eventID, ext }: EventTrace) {
    await leaveTrace(eventID, ext)
  },
}))
