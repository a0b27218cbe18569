import { defineStore } from 'pinia'
import { leaveTrace } from '@/utils/trace'

export interface EventTrace {
  /** Five digits that name the screen or action. */
  eventID: string | number
  ext: Record<string, unknown>
}

/** Tells the platform what its screens are used for. */
export const useEventTracking = defineStore('eventTracking', () => ({
  async updateEventTrace({ eventID, ext }: EventTrace) {
    await leaveTrace(eventID, ext)
  },
}))
