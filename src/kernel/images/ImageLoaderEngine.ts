import { ImageLoader } from './ImageLoader';

/** Loads pictures for the app: logos, and previews of sheets. */
export const ImageLoaderEngine = new ImageLoader({ name: 'app' });
