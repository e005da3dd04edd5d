import Badge from '@mui/material/Badge';
import { type ReactElement, useSyncExternalStore } from 'react';
import { translate } from '~/i18n/translate';
import { Broadcast } from '~/kernel/base/Broadcast';
import { DrawingIcon, ErrorIcon, StatusDoneIcon, SyncIcon } from '~/components/icons/icons';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import { type DownloadState, PlanBGLoader } from '~/viewer/offline/PlanBGLoader';
import { PlanBGLoaderEvents } from '~/vocabulary/events/plans/PlanBGLoaderEvents';

interface Props {
  plan: { id: string; status?: string };
}

const UNUSABLE: readonly (string | undefined)[] = [PlanStatus.ERROR, PlanStatus.TOO_MANY_SHEETS];

const MARKS: Partial<
  Record<DownloadState, { Icon: typeof SyncIcon; color: 'error' | 'action' | 'success'; text: string }>
> = {
  error: { Icon: ErrorIcon, color: 'error', text: 'project.all-psd.state.error' },
  'in-queue': { Icon: SyncIcon, color: 'action', text: 'project.all-psd.state.inQueue' },
  downloading: { Icon: SyncIcon, color: 'action', text: 'project.all-psd.state.downloading' },
  'on-device': { Icon: StatusDoneIcon, color: 'success', text: 'project.all-psd.state.onDevice' },
};

function subscribe(redraw: () => void): () => void {
  Broadcast.on(PlanBGLoaderEvents.changeDownloadState, redraw);
  return () => void Broadcast.off(PlanBGLoaderEvents.changeDownloadState, redraw);
}

/** Tells whether the plan can be used, and whether the phone keeps it. */
export function PlanIcon({ plan: { id, status } }: Props): ReactElement {
  const state = useSyncExternalStore(subscribe, () => PlanBGLoader.getPlanState(id));
  if (UNUSABLE.includes(status)) return <ErrorIcon color="error" />;
  const mark = MARKS[state];
  if (!mark) return <DrawingIcon color="action" />;
  const { Icon, color, text } = mark;
  return (
    <Badge
      overlap="circular"
      anchorOrigin={{ vertical: 'bottom', horizontal: 'right' }}
      badgeContent={<Icon color={color} sx={{ fontSize: 16 }} />}
    >
      <DrawingIcon color="action" titleAccess={translate.getTranslate(text)} />
    </Badge>
  );
}
