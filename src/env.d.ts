/// <reference types="vite/client" />

interface ImportMetaEnv {
  readonly VITE_HOST: string
  readonly VITE_API_PREFIX: string
  readonly VITE_IMG_Q: string
  readonly VITE_IMG_D: string
}
