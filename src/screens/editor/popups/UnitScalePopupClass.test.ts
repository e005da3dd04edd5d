import { expect, test, vi } from 'vitest';
import { onEvents } from '~/kernel/base/onEvents';
import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sheet } from '~/entities/sheet/Sheet';
import { settle, showMarkup, tap } from '~/page-framework/dom/testMarkup.testing';
import { Navigation } from '~/page-framework/pages/Navigation';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { EditorState } from '../EditorState';
import { UnitScalePopupClass } from './UnitScalePopupClass';

const FIELDS = `<input class="scale-value"><select class="scale-type">
  <option value="mm"></option><option value="m"></option><option value="inches"></option>
</select><button class="btn-done"></button>`;

test.each([
  ['in', 'inches'],
  ['null', 'mm'],
  ['m', 'm'],
])('a sheet in "%s" is measured in %s, at once, and as before if the server refuses', async (planUnits, expected) => {
  notify.fill(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(Navigation, 'getCurrentPage').mockReturnValue({ id: 'editor' } as never);
  let refuse = (_failure: object) => {};
  const updateOptions = vi.fn(() => new Promise((_, reject) => (refuse = reject)));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ updateOptions } as never);
  const sheet = Object.assign(new Sheet(), { id: 's', options: { scale: 1, planUnits } });
  EditorState.setSheet(sheet);
  const shown: unknown[] = [];
  const release = onEvents(PlanEditorEvents.onSettingsChanged, () => void shown.push(sheet.options));

  const popup = new UnitScalePopupClass();
  vi.spyOn(popup, 'showPopup').mockReturnValue();
  vi.spyOn(popup, 'closePopup').mockReturnValue();
  const content = showMarkup(FIELDS);
  popup.prepareDomContent(content);
  popup.content = content;
  popup.ask({ length: 50, remove() {} });
  popup.onShow();
  content.find('.scale-value').val('100');
  tap(content, '.btn-done');
  const stored = { scale: 2, planUnits: expected };
  expect([updateOptions.mock.calls, shown]).toEqual([[['s', stored]], [stored]]);
  refuse({ status: 403 });
  await settle();
  expect(shown.at(-1)).toEqual({ scale: 1, planUnits });
  release();
});
