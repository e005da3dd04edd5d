/*
 * Tests how the popup turns a typed length into a sheet's scale and unit, and what happens when
 * the server refuses or the sheet is replaced. askOn puts a sheet into the editor's state, runs
 * the popup's steps by hand in the order of a real opening, and returns a function that presses
 * Done. The line is 50 long and the typed length is 100, so the expected scale is 2.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { onEvents } from '~/kernel/base/onEvents';
import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sheet } from '~/entities/sheet/Sheet';
import type { SheetOptions } from '~/entities/sheet/SheetOptions';
import { settle, showMarkup, tap } from '~/page-framework/dom/testMarkup.testing';
import { Navigation } from '~/page-framework/pages/Navigation';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { EditorState } from '../EditorState';
import { UnitScalePopupClass } from './UnitScalePopupClass';

/**
 * A select takes only a value that it has an option for, so each expected unit needs one here.
 */
const FIELDS = `<input class="scale-value"><select class="scale-type">
  <option value="mm"></option><option value="m"></option><option value="inches"></option>
</select><button class="btn-done"></button>`;

afterEach(() => void vi.restoreAllMocks());

/** Opens the popup for a line on a sheet of its own. */
function askOn(options: SheetOptions) {
  // ask returns without keeping the line unless the editor is the current page.
  vi.spyOn(Navigation, 'getCurrentPage').mockReturnValue({ id: 'editor' } as never);
  const sheet = Object.assign(new Sheet(), { id: 's', options });
  EditorState.setSheet(sheet);
  const popup = new UnitScalePopupClass();
  // Neither method does anything here, so onShow is called by hand below and onHide, which would
  // forget the line, does not run.
  vi.spyOn(popup, 'showPopup').mockReturnValue();
  vi.spyOn(popup, 'closePopup').mockReturnValue();
  const content = showMarkup(FIELDS);
  popup.prepareDomContent(content);
  popup.content = content;
  popup.ask({ length: 50, remove() {} });
  popup.onShow();
  // Typed after onShow, which fills the field with the measured 50 and would overwrite it.
  content.find('.scale-value').val('100');
  return { sheet, save: () => tap(content, '.btn-done') };
}

test.each([
  ['in', 'inches'],
  ['null', 'mm'],
  ['m', 'm'],
])('a sheet in "%s" is measured in %s, at once, and as before if the server refuses', async (planUnits, expected) => {
  notify.fill(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Replaced by the reject function of the pending request, so the test decides when the server
  // refuses.
  let refuse = (_failure: object) => {};
  const updateOptions = vi.fn(() => new Promise((_, reject) => (refuse = reject)));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ updateOptions } as never);
  const { sheet, save } = askOn({ scale: 1, planUnits });
  const shown: unknown[] = [];
  const release = onEvents(PlanEditorEvents.onSettingsChanged, () => void shown.push(sheet.options));

  save();
  const stored = { scale: 2, planUnits: expected };
  // Checked without waiting: the request has no answer yet, but the sheet already has its new
  // options and the event has been sent.
  expect([updateOptions.mock.calls, shown]).toEqual([[['s', stored]], [stored]]);
  refuse({ status: 403 });
  await settle();
  // The former options return exactly as they were, with "in" or "null" and not the unit shown for
  // them.
  expect(shown.at(-1)).toEqual({ scale: 1, planUnits });
  release();
});

test('a length is never taken for that of a line on the next version of the sheet, nor dropped in silence', () => {
  const notices: unknown[] = [];
  notify.fill((...notice) => void notices.push(notice));
  const updateOptions = vi.fn();
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ updateOptions } as never);
  const { save } = askOn({ scale: 1 });
  // The new sheet has the same id on purpose. The popup compares the objects, so an equal id does
  // not make it the sheet the line was drawn on.
  EditorState.setSheet(Object.assign(new Sheet(), { id: 's' }));
  save();
  expect([updateOptions.mock.calls, notices]).toEqual([[], [['error', 'editor.unit-scale.replaced']]]);
});
