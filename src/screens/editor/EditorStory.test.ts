/*
 * Drives one installed `EditorStoryClass` through addresses and events, and checks which plan and
 * sheet it then asks `PlanSheetMeta` to load. `goTo` changes the route and announces it, while
 * `openEditor` puts a recorder in the loader's place, whose list of 'plan sheet' entries the tests
 * compare. The last test looks at the stored sheets instead. The story and `EditorState` outlive
 * each test, so what one leaves behind is still there when the next begins.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Plan } from '~/entities/plan/Plan';
import { Sheet } from '~/entities/sheet/Sheet';
import { SheetCollection } from '~/offline-store/collections/SheetCollection';
import { ProjectsLoading } from '~/offline-store/store/pulls/ProjectsLoading';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { BackgroundDownloaderEvents } from '~/vocabulary/events/BackgroundDownloaderEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PlanLoaderEvents } from '~/vocabulary/events/plans/PlanLoaderEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { SheetEvents } from '~/vocabulary/events/entities/SheetEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { EditorHelper } from './EditorHelper';
import { EditorState } from './EditorState';
import { EditorStoryClass } from './EditorStory';
import { PlanSheetMeta } from './PlanSheetMeta';

// Takes back the spies, but not the listeners that the story has installed below.
afterEach(() => vi.restoreAllMocks());

RouteCommander.install((start) => start());
new EditorStoryClass().install();

const goTo = (address: string) => {
  Route.pushState(address);
  Route.startRoute();
  Broadcast.trig(RouteEvents.changed, address);
};

/** Returns the sheets that are opened from then on. */
function openEditor(): string[] {
  // The story puts off a reload while the editor is closed.
  vi.spyOn(EditorHelper, 'isEditorClosed').mockReturnValue(false);
  // Answers at once and without a failure, so a load is already in the list when `goTo` returns.
  vi.spyOn(ProjectsLoading, 'waitProjectsLoad').mockImplementation((go) => go(false));
  const opened: string[] = [];
  vi.spyOn(PlanSheetMeta, 'loadPlan').mockImplementation((planId, sheetId = 'first', onSheetChosen) => {
    opened.push(`${planId} ${sheetId}`);
    // Tells the story which sheet was opened. Without it, the story would not know 'first' as the
    // open sheet when the address names none.
    onSheetChosen(sheetId);
  });
  return opened;
}

test('the way back from a sheet that could not be opened leads to the former sheet, as does the list of sheets', () => {
  const opened = openEditor();
  onTestFinished(() => EditorState.clean());
  const sheets = [Object.assign(new Sheet(), { id: 'first' }), Object.assign(new Sheet(), { id: 'second' })];
  goTo('/editor/pl=plan');
  Broadcast.trig(NavigationEvents.onChanged, { nextId: 'editor' } as never);
  goTo('/editor/pl=plan/st=second');
  EditorState.setSheets(sheets);
  // The failure makes the story forget its plan and sheet. That is why the next address, which
  // names the same plan, loads again.
  Broadcast.trig(PlanLoaderEvents.onLoadError, 'viewer.error.notOnDevice');
  expect(EditorState.getCurrentSheets()).toBe(sheets);
  goTo('/editor/pl=plan');
  expect(opened).toEqual(['plan first', 'plan second', 'plan first']);
});

test('a plan that could not be opened is opened once the connection is back, also if its loss was noticed only later', () => {
  const opened = openEditor();
  // With a connection reported, `reconnect` can only come from the other condition: the load has
  // already cleared what was due when its failure arrives.
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  goTo('/editor/pl=lost');
  Broadcast.trig(PlanLoaderEvents.onLoadError, { code: 1000, message: 'Network Error' });
  // The failure has erased the plan id in the story, so this load takes 'lost' from the address.
  Broadcast.trig(OnlineCheckEvents.online);
  expect(opened).toEqual(['lost first', 'lost first']);
});

test('who comes back to a plan finds his last sheet, and keeps it when a new version comes', () => {
  const opened = openEditor();
  goTo('/editor/pl=album');
  goTo('/editor/pl=album/st=fifth');
  goTo('/dashboard-projects');
  // Same plan, no sheet named: the story adds `st=fifth` to the address and loads nothing, so the
  // list stays at two entries.
  goTo('/editor/pl=album/back-page=favorite');
  expect(opened).toEqual(['album first', 'album fifth']);
  Broadcast.trig(ProjectEntriesEvents.onPlanVersionUpdated, 'album');
  expect(opened.at(-1)).toBe('album fifth');
  // A restart of the app opens what the address names.
  expect(RouteCommander.getAll()).toEqual({ pl: 'album', 'back-page': 'favorite', st: 'fifth' });
});

test('a plan that was renamed is read again at the next address, and loaded only if its drawing has changed', async () => {
  const opened = openEditor();
  // `true` means that the drawing is still the same, so no load follows.
  const refresh = vi.spyOn(PlanSheetMeta, 'refreshPlan').mockResolvedValue(true);
  goTo('/editor/pl=renamed');
  const rename = () => Broadcast.trig(ProjectEntriesEvents.onPlanUpdated, { id: 'renamed', type: 'plan', name: 'New' });
  const comeBack = async () => {
    goTo('/dashboard-projects');
    goTo('/editor/pl=renamed');
    // Lets the answer of `refreshPlan` reach the story before the test goes on.
    await Promise.resolve();
  };
  // The story ignores changes to a plan unless `EditorState` holds one with the same id.
  EditorState.setPlan(Object.assign(new Plan(), { id: 'renamed' }));
  rename();
  expect(refresh).not.toHaveBeenCalled();
  await comeBack();
  // The first return has used up the refresh that was due, so this one must not ask again.
  await comeBack();
  expect([refresh.mock.calls.length, opened]).toEqual([1, ['renamed first']]);

  refresh.mockResolvedValue(false);
  rename();
  await comeBack();
  expect(opened).toEqual(['renamed first', 'renamed first']);
});

test('a plan whose project has been moved is loaded again, so that its pins are stored below the new path', async () => {
  const opened = openEditor();
  const plan = { id: 'plan', type: 'plan', ancestry: '/old:PROJECT' };
  // Copies `plan` at each call, so a later change of `ancestry` shows in the next answer.
  const getById = vi.fn(async () => ({ ...plan }));
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById } as never);
  goTo('/editor/pl=plan');
  const sheetBelow = (ancestry: string) => ({ id: 'first', ancestry }) as Sheet;
  EditorState.setSheet(sheetBelow('/old:PROJECT/plan:PLAN'));
  EditorState.setSheets([sheetBelow('/old:PROJECT/plan:PLAN')]);
  // Empties the array in place, because the recorder goes on writing to this one.
  opened.length = 0;

  Broadcast.trig(SyncServiceEvents.parentWasMoved, ['plan', 'sheet']);
  // A timer runs after the promises that are already waiting, so the check has ended and an empty
  // list proves that no load followed.
  await new Promise((resolve) => setTimeout(resolve));
  expect(opened).toEqual([]);
  // The caches may empty themselves only after the editor has heard of the move.
  Broadcast.one(SyncServiceEvents.parentWasMoved, () => void (plan.ancestry = '/new:PROJECT'));
  Broadcast.trig(SyncServiceEvents.parentWasMoved, ['plan', 'sheet']);
  // Here the load comes only after the check and a refresh, each of which is awaited.
  await vi.waitFor(() => expect(opened).toEqual(['plan first']));

  // The open sheet still comes from a cache.
  EditorState.setSheets([sheetBelow('/new:PROJECT/plan:PLAN')]);
  // The story does not look at the types named here; the event alone starts a check. The list now
  // has the new path, so nothing is due, though the open sheet still has the old one.
  Broadcast.trig(SyncServiceEvents.parentWasMoved, ['task']);
  await new Promise((resolve) => setTimeout(resolve));
  expect(opened).toEqual(['plan first']);

  // A phone that was away hears of many plans at once.
  getById.mockClear();
  // None of these is the open plan, yet each event asks for a check of it. The three come before
  // the first check goes on, and so share one read.
  for (const id of ['a', 'b', 'c']) Broadcast.trig(ProjectEntriesEvents.onPlanUpdated, { id, type: 'plan' });
  await new Promise((resolve) => setTimeout(resolve));
  expect(getById).toHaveBeenCalledOnce();
});

test('a drawing that a phone gets later than the number of its version replaces the former one', () => {
  const opened = openEditor();
  goTo('/editor/pl=plan');
  EditorState.setSheet(Object.assign(new Sheet(), { id: 'first', urlConverted: 'former' }));
  opened.length = 0;
  const load = (urlConverted: string) =>
    Broadcast.trig(BackgroundDownloaderEvents.onLoadByPath, 'sheet', [{ id: 'first', urlConverted }] as never, '/');
  load('former');
  expect(opened).toEqual([]);
  load('new');
  expect(opened).toEqual(['plan first']);
  // The recorder sets no new sheet, so the open one still has 'former' and this update brings
  // nothing new.
  Broadcast.trig(SheetEvents.onUpdated, { id: 'first', urlConverted: 'former' });
  expect(opened).toEqual(['plan first']);
  // Counts as a new drawing because the id is that of the opened sheet and the value differs from
  // 'former'.
  Broadcast.trig(SheetEvents.onUpdated, { id: 'first', urlConverted: 'new' });
  expect(opened).toEqual(['plan first', 'plan first']);
});

test('a change that a phone hears of only after it has read the sheets from its copy reaches the lists', () => {
  onTestFinished(() => EditorState.clean());
  SheetCollection.pushNewItem({ id: 'copied', name: 'Old', options: { scale: 5 } });
  EditorState.setSheets([Object.assign(new Sheet(), { id: 'copied', name: 'Old', options: { scale: 5 } })]);
  // The update names no options. The story first renames the listed sheet, then stores that
  // sheet's name and options, so the scale of 5 stays.
  Broadcast.trig(SheetEvents.onUpdated, { id: 'copied', type: 'sheet', name: 'New' });
  expect(SheetCollection.getItemById('copied')).toMatchObject({ name: 'New', options: { scale: 5 } });
});
