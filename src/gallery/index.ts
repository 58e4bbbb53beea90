export { ThemedGalleryRoot } from './ThemedGalleryRoot'
