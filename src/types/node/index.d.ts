// Replaces `@types/node`, which some packages refer to. It declares methods that many phones don't have, and the type
// check of the app would accept them.
export {}
