/*
 * Runs the strip of sheets against a small template and gives it three versions of one plan in
 * turn. The titles show that the list is rebuilt, and the recorded thumbnail requests show when it
 * is not.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { Plan } from '~/entities/plan/Plan';
import { Sheet } from '~/entities/sheet/Sheet';
import { showMarkup, textsOf } from '~/page-framework/dom/testMarkup.testing';
import { PlanSheetCacher } from '~/viewer/offline/PlanSheetCacher';
import { EditorState } from './EditorState';
import { SheetsNavigationClass } from './SheetsNavigationClass';

const STRIP = `<nav class="sheets-navigation">
  <div class="sheets-container" kv-watch="repeat(sheets)"><p class="title" kv-watch="escape(title)"></p></div>
</nav>`;

test('the strip follows a new version of the open plan, with other sheets or other pictures', () => {
  onTestFinished(() => {
    EditorState.clean();
    vi.restoreAllMocks();
  });
  const asked: string[] = [];
  // Records the folder and never delivers a picture.
  vi.spyOn(PlanSheetCacher, 'getThumb').mockImplementation(({ urlConverted }) => void asked.push(urlConverted!));
  const place = showMarkup(STRIP);
  const strip = new SheetsNavigationClass();
  strip.init(place.find('.sheets-navigation'));
  // The plan and the sheet ids stay the same from call to call, so only the folders and the number
  // of sheets can reveal a new version.
  const open = (...folders: string[]) => {
    EditorState.setPlan(Object.assign(new Plan(), { id: 'plan' }));
    EditorState.setSheets(
      folders.map((urlConverted, index) =>
        Object.assign(new Sheet(), { id: `${index}`, name: `Page ${index}`, urlConverted }),
      ),
    );
    strip.update();
    return textsOf(place, '.title');
  };

  expect(open('a', 'b')).toEqual(['Page 0', 'Page 1']);
  open('a', 'b');
  expect(open('a', 'c', 'd')).toEqual(['Page 0', 'Page 1', 'Page 2']);
  // The second call adds nothing because its list equals the first. The third asks for 'a' again,
  // since a changed list gets new items throughout.
  expect(asked).toEqual(['a', 'b', 'a', 'c', 'd']);
});
