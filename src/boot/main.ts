import { appCore } from '~/kernel/start/app';

appCore.install();
