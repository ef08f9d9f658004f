/** What the home tab needs once its first wide picture is there, in one file. */
export { default as HomeBelow } from './components/HomeBelow.vue'
export { default as HomeSwiper } from './components/HomeSwiper.vue'
