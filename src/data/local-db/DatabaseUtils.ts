import { DeviceOs } from '~/kernel/base/DeviceOs';
import { platform } from '~/kernel/base/platform';
import { DatabaseFieldValueType } from './DatabaseFieldValueType';

export const DatabaseUtils = {
  /** Milliseconds are too large for a whole number in the database of an iPhone. */
  getTimestampFieldValueType: (): DatabaseFieldValueType =>
    platform.isNative && DeviceOs.os() === DeviceOs.TYPE_IOS
      ? DatabaseFieldValueType.DOUBLE
      : DatabaseFieldValueType.INTEGER,
};
