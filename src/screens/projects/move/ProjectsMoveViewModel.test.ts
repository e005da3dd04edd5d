import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { project, setPlaces } from '~/page-framework/project/testPlaces.testing';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectsMoveViewModel } from './ProjectsMoveViewModel';

const [site, foreign] = [project('site'), project('foreign')];
const [moved, house] = [project('moved', site), project('house', site)];

async function open() {
  const world = setPlaces({ [PathUtils.getEntityPath(site)]: ['project:read'] }, [site, foreign, moved, house]);
  const remove = vi.fn();
  const model = new ProjectsMoveViewModel(() => remove);
  onTestFinished(model.onCloseDialog);
  const result = model.showMoveDialog(null, [moved]);
  const listed = () => expect.poll(() => model.projectsList?.map(({ id }) => id));
  await listed().toEqual(['foreign', 'site']);
  return { ...world, remove, model, result, listed };
}

test.each([
  ['what is moved', moved, undefined, ['move.popup.moveToItself']],
  ['where it lies', site, undefined, ['move.popup.moveToSamePlace']],
  ['what the user may not read', foreign, 'house', ['project.access.no-read']],
  ['the target again', house, undefined, []],
])('with a target chosen, a tap on %s', async (_, item, targetId, expected) => {
  const { model, notices } = await open();
  model.handleSetTargetId(house);
  model.handleSetTargetId(item);
  expect([model.targetId, notices]).toEqual([targetId, expected]);
});

test('one walks down and up, but never into what is moved; no target outlives its list', async () => {
  const { model, listed } = await open();
  model.handleClickInto(site);
  model.handleClickInto(moved);
  await listed().toEqual(['house', 'moved']);
  model.handleSetTargetId(house);
  await model.onBackClick();
  await listed().toEqual(['foreign', 'site']);
  expect([model.isBackEnabled, model.isMoveEnabled]).toEqual([false, false]);
});

test('the late list of a project that was left does not show at the top', async () => {
  const { model, query, listed } = await open();
  let answer!: (children: (typeof house)[]) => void;
  const late = new Promise<(typeof house)[]>((resolve) => (answer = resolve));
  vi.spyOn(query, 'getSelectionByAncestry').mockReturnValueOnce({ limit: () => ({ getItems: () => late }) });
  model.handleClickInto(site);
  await model.onBackClick();
  await listed().toEqual(['foreign', 'site']);
  answer([house]);
  await new Promise((resolve) => setTimeout(resolve));
  expect(model.projectsList).toEqual([foreign, site]);
});

test('the dialog closes when what is moved gets deleted', async () => {
  const { remove, result, notices } = await open();
  Broadcast.trig(ProjectEntriesEvents.beforeRemove, { moved: true });
  expect([await result, remove.mock.calls.length, notices]).toEqual([false, 1, ['move.popup.itemWasDeleted']]);
});

test('the late failure of a dialog that never opened does not close the next one', async () => {
  const { model, query, remove, listed, notices } = await open();
  let fail!: (failure: object) => void;
  vi.spyOn(query, 'getByIds').mockReturnValueOnce(new Promise((_, reject) => (fail = reject)));
  const former = model.showMoveDialog(null, [house]);
  void model.showMoveDialog(null, [moved]);
  await listed().toEqual(['foreign', 'site']);
  await expect.poll(() => remove.mock.calls.length).toBe(1);
  fail({ message: 'no answer' });
  expect(await former).toBe(false);
  expect([remove.mock.calls.length, notices]).toEqual([1, []]);
});
