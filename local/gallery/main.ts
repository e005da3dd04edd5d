import { installModelViewer } from '../model-viewer/installModelViewer';
import { GalleryPage } from './GalleryPage';
import { installSamplePages } from './samplePages';

GalleryPage.install();
installSamplePages();
installModelViewer();
