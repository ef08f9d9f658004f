// In place of `@types/node`, which some packages refer to: it knows methods that many phones don't have, and the type
// check of the app would let them pass.
export {}
