import { makeAppInfo } from './makeAppInfo';

/** Facts about the running app and the web host that serves it. */
export const AppInfo = makeAppInfo();
