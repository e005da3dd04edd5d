import type { PhoneBridge } from './kernel/bridge/PhoneBridge';

declare global {
  /** Put on the page before the app's modules when the app runs on a phone. */
  var phoneBridge: PhoneBridge | undefined;
  /** Run-time settings that a deployment may put on the page. */
  var _env_: { CONFIG_SERVER_URL?: string } | undefined;
  /** Keeps the app from starting. */
  var preventKv: boolean | undefined;
}
