/** Travellers are shared with the picker of the checkouts. */
export * from '@/components/travellers'
