/*
 * Checks what becomes of text entered while a sheet is being replaced, and which drawing folder is
 * loaded when the phone lacks one. The first two tests open the shared SheetHost with guests whose
 * data never arrives; the folder tests run without guests and either watch the real loader or feed
 * a test engine. As SheetHost is one instance for all of them, a test that opens a sheet also
 * stops it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OpenSession } from '~/server/session/OpenSession';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import { startSheetEngine } from '~/drawing-core/sheet/testSheet.testing';
import { testHand } from '~/drawing-core/testHand.testing';
import { Sheet } from '~/entities/sheet/Sheet';
import { showMarkup } from '~/page-framework/dom/testMarkup.testing';
import { Templater } from '~/page-framework/dom/Templater';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { PlanSheetCacher } from '~/viewer/offline/PlanSheetCacher';
import { PlanHostEvents } from '~/viewer/PlanHostEvents';
import { SheetHost, SheetHostClass } from './SheetHost';

// The spied objects are shared by the tests, so a spy left behind would still answer in the next
// one.
afterEach(() => void vi.restoreAllMocks());

/** Returns a function that opens a sheet on which nothing arrives. */
function prepareSheet(): () => void {
  vi.spyOn(Templater, 'get').mockReturnValue('<div></div>');
  // Never settles, so the guests go on waiting for their data until the test stops the sheet.
  const unanswered = new Promise(() => {});
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({
    getByParentPath: () => unanswered,
    getSelectionByAncestry: () => ({ limit: () => ({ getItems: () => unanswered }) }),
  } as never);
  // `start` looks up both elements by class. The container fills the window, so the pointer
  // position [100, 100] lies on it.
  const [place] = showMarkup(
    '<div class="fenpoint-container" style="position: fixed; inset: 0"></div><div class="fenpoint-drawing-indicator"></div>',
  );
  const callbacks = { onProgress() {}, onFiguresAdded() {}, onDone() {}, onError() {} };
  // The place is the same at each call, so a second call opens the sheet again where the first one
  // was.
  return () => SheetHost.start(place!, Object.assign(new Sheet(), { id: 'sheet' }), callbacks, true);
}

test('a text that is being typed when a new version of the plan replaces the sheet is stored', () => {
  vi.spyOn(OpenSession, 'isOpen').mockReturnValue(true);
  const addAnnotation = vi.fn(async () => true);
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ addAnnotation } as never);
  prepareSheet()();
  SheetHost.engine.api.selectTool('anno-text');
  testHand(SheetHost.engine, { pointerType: 'mouse' }).drag([100, 100]);
  // With a mouse the text is typed into a field on the sheet itself, which has the focus after the
  // drag. No popup is involved.
  (document.activeElement as HTMLInputElement).value = 'Crack';
  // `stop` drops the selected tool before it closes the guests, so the annotations can still take
  // the text. It does so only while a session is open, hence the mocked `isOpen`.
  SheetHost.stop();
  expect(addAnnotation.mock.calls).toMatchObject([[{ text: 'Crack' }, 'sheet']]);
});

test.each([
  ['text', HostEvents.textPrompt, HostEvents.textPromptCaught],
  ['task', PlanHostEvents.taskPrompt, PlanHostEvents.taskPromptCaught],
] as const)('a %s that is entered after the sheet was loaded again is not dropped in silence', (_, prompt, catchEv) => {
  const notices: unknown[] = [];
  notify.fill((...notice) => void notices.push(notice));
  // Replaced by whichever fake popup is opened, so that the test decides when the user confirms: a
  // text comes through `prepare`, a task through `showCreateTaskPopup`.
  let enter = () => {};
  vi.spyOn(PageInstanceStorage, 'requirePage').mockReturnValue({
    showPopup() {},
    prepare: (request: { callbackFunction(text: string): void }) => (enter = () => request.callbackFunction('Crack')),
    showCreateTaskPopup: (onChosen: (isChosen: boolean, values: object) => void) => {
      enter = () => onChosen(true, { title: 'Crack' });
      return true;
    },
  } as never);
  const open = prepareSheet();
  const ask = () => SheetHost.engine.api.trig(prompt, { data: {}, catchEv, apply() {} } as never);

  // The counterpart: the sheet that asked is still open when the answer comes, so there is no
  // notice.
  open();
  ask();
  enter();
  expect(notices).toEqual([]);
  // This popup belongs to the first run. By the time its answer comes, `stop` and `open` have
  // begun another one, so the answer is too late although the sheet has the same id.
  ask();
  SheetHost.stop();
  open();
  enter();
  expect(notices).toEqual([['error', 'editor.error.createError']]);
  SheetHost.stop();
});

// Offline the order of the folders is reversed, so 'former' comes first. Neither has a manifest,
// and only the failure of the last folder is reported, with a key that depends on the connection.
test.each([
  [false, ['former', 'present'], 'viewer.error.notOnDevice'],
  [true, ['present', 'former'], 'viewer.error.noManifest'],
])(
  'of a new version that is not on the phone yet, the other drawing is tried too (online: %s)',
  async (isOnline, folders, failure) => {
    vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(isOnline);
    vi.spyOn(PlanSheetCacher, 'getFormerFolder').mockReturnValue('former');
    // The spy only records. The real loader still runs and fails, which is what makes `start` go
    // on to the second folder.
    const startLoad = vi.spyOn(SheetHost.engine.loader, 'startLoad');
    const [place] = showMarkup('<div class="fenpoint-container"></div><div class="fenpoint-drawing-indicator"></div>');
    const onError = vi.fn();
    const callbacks = { onProgress() {}, onFiguresAdded() {}, onDone() {}, onError };
    SheetHost.start(place!, Object.assign(new Sheet(), { id: 'sheet', urlConverted: 'present' }), callbacks, false);
    await vi.waitFor(() => expect(onError).toHaveBeenCalled());
    // Comes before the checks, so that a failed check leaves no sheet open on the shared host.
    SheetHost.stop();
    expect(startLoad.mock.calls.map(([{ url }]) => url.split('/').at(-1))).toEqual(folders);
    expect(onError.mock.calls).toEqual([[failure]]);
  },
);

test('the former drawing opens when the phone has only the manifest of the new version', async () => {
  const tell = vi.fn();
  const restore = notify.fill(tell);
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  vi.spyOn(PlanSheetCacher, 'getFormerFolder').mockReturnValue('former');
  const manifest = { formats: { html5: { 'drawing-chunks': ['walls'], 'object-chunks': [] } } };
  // Both manifests name the chunk 'walls', but only 'former' has an answer for it. The new version
  // thus gets past its manifest and fails afterwards.
  const { engine } = startSheetEngine({
    [StorageHelper.toStorageUrl('present/manifest.json')]: manifest,
    [StorageHelper.toStorageUrl('former/manifest.json')]: manifest,
    [StorageHelper.toStorageUrl('former/html5/walls')]: [],
  });
  const host = new SheetHostClass(engine);
  const [place] = showMarkup(
    '<div class="fenpoint-container"></div><div class="fenpoint-drawing-indicator"></div><div class="sheet-gaps"></div>',
  );
  const onError = vi.fn();
  const onDone = vi.fn();
  const sheet = Object.assign(new Sheet(), { id: 'sheet', urlConverted: 'present' });
  host.start(place!, sheet, { onProgress() {}, onFiguresAdded() {}, onDone, onError }, false);
  await vi.waitFor(() => expect(onDone).toHaveBeenCalled());
  expect([host.isFormerVersion, onError.mock.calls]).toEqual([true, []]);
  // The chunk that 'present' lacks must not count against the former drawing: 'viewer.incomplete'
  // is not added to the notice, and no error is notified.
  expect([place!.querySelector('.sheet-gaps')!.textContent, tell.mock.calls]).toEqual(['viewer.formerVersion', []]);
  host.stop();
  restore();
});
