import { expect, test, vi } from 'vitest';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import { Plan } from '~/entities/plan/Plan';
import { Sheet } from '~/entities/sheet/Sheet';
import { settle, showMarkup, tap } from '~/page-framework/dom/testMarkup.testing';
import { BackClick } from '~/page-framework/pages/BackClick';
import { EditorState } from '../EditorState';
import { PlanOptionsPopupClass } from './PlanOptionsPopupClass';

test('what a colleague has changed since the popup was opened is not set back', async () => {
  vi.spyOn(Acl, 'hasAccessByEntity').mockReturnValue(true);
  vi.spyOn(EntityUtils, 'isOwn').mockResolvedValue(false);
  vi.spyOn(BackClick, 'backPopupPage').mockReturnValue();
  const writes: unknown[] = [];
  const write = async (...values: unknown[]) => ({ id: writes.push(values) });
  const controller = { updatePlan: write, updateSheetName: write, updateOptions: write };
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue(controller as never);
  const plan = Object.assign(new Plan(), { id: 'p', name: 'Floor' });
  const sheet = Object.assign(new Sheet(), { id: 's', name: 'First', options: { scale: 1, planUnits: 'mm' } });
  EditorState.setPlan(plan);
  EditorState.setSheet(sheet);

  const popup = new PlanOptionsPopupClass();
  const content = showMarkup('<input kv-watch="change(planName)"><button class="btn-done"></button>');
  popup.prepareDomContent(content);
  popup.onShow();
  Object.assign(sheet, { name: 'Ground', options: { scale: 25, planUnits: 'm' } });
  content.find('input').val('Ground floor')[0]!.dispatchEvent(new Event('input'));
  tap(content, '.btn-done');
  await settle();
  expect(writes).toEqual([['p', 'Ground floor']]);
});
