import { observer } from 'mobx-react-lite';
import { SyncBar } from './SyncBar';
import type { SyncBarPresenter } from './SyncBarPresenter';
import { SyncProgressPage } from './SyncProgressPage';

/** What the user sees of the phone's copy. */
export const SyncBarView = observer(({ presenter: { shown, checker } }: { presenter: SyncBarPresenter }) =>
  checker.isFailureShown ? <SyncProgressPage /> : shown && <SyncBar kind={shown} />,
);
