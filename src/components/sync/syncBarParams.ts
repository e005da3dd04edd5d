import CheckCircleOutlined from '@mui/icons-material/CheckCircleOutlined';
import CloudOff from '@mui/icons-material/CloudOff';
import ErrorOutlined from '@mui/icons-material/ErrorOutlined';
import Sync from '@mui/icons-material/Sync';
import type { ComponentType } from 'react';
import type { SyncBarKind } from '~/data/sync/SyncProgressChecker';
import { ERROR_COLOR_HUES } from '../theme/colors/ERROR_COLOR_HUES';
import { INFO_COLOR_HUES } from '../theme/colors/INFO_COLOR_HUES';
import { SUCCESS_COLOR_HUE_MAIN, SUCCESS_COLOR_HUES } from '../theme/colors/SUCCESS_COLOR_HUES';

export interface SyncBarParams {
  /** The phone's status bar takes it too. */
  color: string;
  Icon: ComponentType<{ fontSize: 'small' }>;
}

export const syncBarParams: Readonly<Record<SyncBarKind, SyncBarParams>> = {
  process: { color: INFO_COLOR_HUES[500], Icon: Sync },
  done: { color: SUCCESS_COLOR_HUES[SUCCESS_COLOR_HUE_MAIN], Icon: CheckCircleOutlined },
  fail: { color: ERROR_COLOR_HUES[500], Icon: ErrorOutlined },
  offline: { color: ERROR_COLOR_HUES[500], Icon: CloudOff },
};
