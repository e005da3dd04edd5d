import { AppConfig } from '~/kernel/config/AppConfig';
import { UseConfig } from '~/kernel/config/UseConfig';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { GalleryPage } from './GalleryPage';
import { installSamplePages } from './samplePages';

GalleryPage.install();
installSamplePages();

// Until the app has its first page, this one follows the login.
UseConfig.on(() => {
  if (!PageInstanceStorage.getPageById('dashboard-projects')) AppConfig.defaultPage ??= 'gallery';
});
