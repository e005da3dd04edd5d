import { platform } from '~/kernel/base/platform';
import { OnlineCheck } from './OnlineCheck';

export const OnlineUtils = {
  isNativeOffline: (): boolean => platform.isNative && !OnlineCheck.isOnline(),
};
