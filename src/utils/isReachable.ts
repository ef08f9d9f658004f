/** Whether the server of a web page answers at all. Frames don't tell that they could not load theirs. */
export const isReachable = (address: string): Promise<boolean> =>
  fetch(new URL(address, location.href).origin, { method: 'HEAD', mode: 'no-cors', cache: 'no-store' }).then(
    () => true,
    () => false,
  )
