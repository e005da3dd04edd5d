import type { PushAction } from '../PushCommandRegistry';

type Data = Parameters<PushAction['process']>[0];

/** Opens something when the user has tapped a notice. One that comes while he works in the app opens nothing. */
export abstract class BasePushAction implements PushAction {
  abstract readonly name: string;

  process(data: Data, isActive: boolean): void {
    if (!isActive) this.open(data);
  }

  protected abstract open(data: Data): void;
}
