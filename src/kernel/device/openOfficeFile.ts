import { AppConfig } from '../config/AppConfig';
import { FileUtils } from './FileUtils';
import { openWindow } from './openWindow';

const OFFICE_EXTENSIONS: readonly string[] = ['doc', 'docx', 'xls', 'xlsx', 'pdf'];

export const isOfficeFile = (name: string): boolean => OFFICE_EXTENSIONS.includes(FileUtils.getExtension(name));

/** Opens a document in the deployment's online viewer; without one, the file itself. */
export function openOfficeFile(url: string): void {
  const { officeViewerUrl: viewer } = AppConfig;
  const address = viewer ? `${viewer}${viewer.includes('?') ? '&' : '?'}url=${encodeURIComponent(url)}` : url;
  openWindow(address, globalThis.phoneBridge?.inAppBrowser ? '_system' : '_blank');
}
