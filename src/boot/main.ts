import { appCore } from '~/kernel/start/app';
import { fillPorts } from './fillPorts';
import { participants } from './participants';

fillPorts();
for (const [name, install] of participants) {
  appCore.participant = name;
  install();
}
appCore.participant = '';
appCore.install();
