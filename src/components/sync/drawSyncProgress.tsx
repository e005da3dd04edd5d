import type { SyncProgressChecker } from '~/data/sync/SyncProgressChecker';
import { renderRoot } from '../root/renderRoot';
import { SyncBarPresenter } from './SyncBarPresenter';
import { SyncBarView } from './SyncBarView';

/** For the life of the app. */
export function drawSyncProgress(checker: SyncProgressChecker): void {
  const host = document.createElement('div');
  document.body.append(host);
  renderRoot(host, <SyncBarView presenter={new SyncBarPresenter(checker)} />, () => {});
}
