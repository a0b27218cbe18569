import { built } from '../scripts/build'

/** One build for all journeys. */
export default async function setup() {
  const app = await built()
  process.env.APP = app.folder
  return app.remove
}
