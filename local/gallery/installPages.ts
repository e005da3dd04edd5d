/*
 * Installs the gallery, then the sample pages, then the model viewer, in one call.
 */
import { installModelViewer } from '../model-viewer/installModelViewer';
import { GalleryPage } from './GalleryPage';
import { installSamplePages } from './samplePages';

export function installPages(): void {
  GalleryPage.install();
  installSamplePages();
  installModelViewer();
}
