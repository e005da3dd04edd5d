import { eventTable } from '../eventTable';

/** Changes of the configuration; modules follow them through `UseConfig`. */
export const ConfigProcessingEvents = eventTable('config-processing', {
  _beforeSetNew: 'bsn',
  _configChanged: 'cc',
  _onDone: 'od',
});
