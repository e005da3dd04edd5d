import { afterEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import { Plan } from '~/entities/plan/Plan';
import { Sheet } from '~/entities/sheet/Sheet';
import { settle, showMarkup, tap } from '~/page-framework/dom/testMarkup.testing';
import { BackClick } from '~/page-framework/pages/BackClick';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { PlanLoaderEvents } from '~/vocabulary/events/plans/PlanLoaderEvents';
import { EditorState } from '../EditorState';
import { PlanOptionsPopupClass } from './PlanOptionsPopupClass';

afterEach(() => void vi.restoreAllMocks());

/** Opens the options of a sheet in millimetres. */
function open() {
  vi.spyOn(Acl, 'hasAccessByEntity').mockReturnValue(true);
  vi.spyOn(EntityUtils, 'isOwn').mockResolvedValue(false);
  const leave = vi.spyOn(BackClick, 'backPopupPage').mockReturnValue();
  const writes: unknown[] = [];
  const write = async (...values: unknown[]) => ({ id: writes.push(values) });
  const controller = { updatePlan: write, updateSheetName: write, updateOptions: write };
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue(controller as never);
  const plan = Object.assign(new Plan(), { id: 'p', name: 'Floor' });
  const sheet = Object.assign(new Sheet(), { id: 's', name: 'First', options: { scale: 1, planUnits: 'mm' } });
  EditorState.setPlan(plan);
  EditorState.setSheet(sheet);

  const popup = new PlanOptionsPopupClass();
  const content = showMarkup(
    '<input kv-watch="change(planName)"><input kv-watch="change(scale)"><button class="btn-done"></button>',
  );
  popup.prepareDomContent(content);
  popup.shown = true;
  popup.onShow();
  const [name, scale] = content.find('input');
  const type = (field: Element | undefined, text: string) => {
    (field as HTMLInputElement).value = text;
    field!.dispatchEvent(new Event('input'));
  };
  const save = async () => {
    tap(content, '.btn-done');
    await settle();
    return writes;
  };
  return { sheet, leave, typeName: type.bind(null, name), typeScale: type.bind(null, scale), save };
}

test('what a colleague has changed since the popup was opened is not set back', async () => {
  const { sheet, typeName, save } = open();
  Object.assign(sheet, { name: 'Ground', options: { scale: 25, planUnits: 'm' } });
  typeName('Ground floor');
  expect(await save()).toEqual([['p', 'Ground floor']]);
});

test.each([
  ['the same sheet keeps what was typed', 's', [['s', { scale: 50, planUnits: 'm', displayUnits: 'mm' }]]],
  ['another sheet takes nothing of it', 'other', []],
])('after a new version was loaded, %s', async (_, id, expected) => {
  const { typeScale, save, leave } = open();
  typeScale('50');
  for (let stop = 0; stop < 2; stop++) Broadcast.trig(PlanEditorEvents.onStop);
  await save();
  expect(leave).not.toHaveBeenCalled();
  EditorState.setSheet(Object.assign(new Sheet(), { id, name: 'New', options: { scale: 2, planUnits: 'm' } }));
  Broadcast.trig(PlanLoaderEvents.onSheetMetaLoaded, id);
  expect(await save()).toEqual(expected);
});

test('a scale that is no number is not taken for 1, and can be corrected', async () => {
  const { typeScale, save, leave } = open();
  typeScale('1:100');
  expect(await save()).toEqual([]);
  expect(leave).not.toHaveBeenCalled();
  typeScale('100');
  expect(await save()).toEqual([['s', expect.objectContaining({ scale: 100 })]]);
});
