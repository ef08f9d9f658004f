import { server } from './app'
import type { Call } from './calls'
import control from './control'
import files from './files'

/** Each file directly under `sandbox/` lists the calls of a feature. */
const features = import.meta.glob<Call[]>(['../*.ts', '!../*.test.ts'], { eager: true, import: 'default' })

const site = server(import.meta.env.VITE_API_PREFIX, [...control, ...files, ...Object.values(features).flat()])

export const fetch = (request: Request) => site.fetch(request)
