// Vant's picture viewer with its styles, in a file of its own so that it loads with the first picture that is enlarged.
import 'vant/es/image-preview/style/index'
export { showImagePreview } from 'vant/es/image-preview'
