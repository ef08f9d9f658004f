/** The components that the home tab needs only after its first wide picture, in one file. */
export { default as HomeBelow } from './components/HomeBelow.vue'
export { default as HomeSwiper } from './components/HomeSwiper.vue'
