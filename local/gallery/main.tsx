/*
 * Installs the gallery and then the sample pages on loading.
 */
import { GalleryPage } from './GalleryPage';
import { installSamplePages } from './samplePages';

GalleryPage.install();
installSamplePages();
