import { AbstractApplicationService } from '~/data/core/AbstractApplicationService';
import { ClientException } from '~/kernel/base/ClientException';
import type { Sheet } from './Sheet';

const refuse = (what: string) => Promise.reject(new ClientException(`Error! Can't ${what} sheet(s)`));

/** Sheets are made and removed by the server alone. */
export class SheetService extends AbstractApplicationService<Sheet> {
  override create = () => refuse('create');
  override remove = () => refuse('remove');
  override erase = () => refuse('erase');
  override restore = () => refuse('restore');
}
