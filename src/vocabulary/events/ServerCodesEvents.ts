import { busEvent, eventTable } from '../eventTable';
import type { Payloads } from '../payloads';

/** Failed answers of the older request layer. */
export const ServerCodesEvents = eventTable('server-codes', {
  onCode: busEvent<[info: Payloads['codeInfo']]>(),
});
