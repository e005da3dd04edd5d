import type { PhoneBridge } from './kernel/bridge/PhoneBridge';
import type { Deployment } from './kernel/config/deployment';

declare global {
  /** Put on the page before the app's modules when the app runs on a phone. */
  var phoneBridge: PhoneBridge | undefined;
  /** Run-time settings that a deployment may put on the page. */
  var _env_: { CONFIG_SERVER_URL?: string } | undefined;
  /** Keeps the app from starting. */
  var preventKv: boolean | undefined;

  /** Put in by the build: the deployment's values, and the time of the build. */
  const __DEPLOYMENT__: Deployment | null;
  const __BUILD_DATE__: number;
}
