import { observable, runInAction } from 'mobx';
import { expect, test, vi } from 'vitest';
import type { SyncBarKind, SyncProgressChecker } from '~/data/sync/SyncProgressChecker';
import { StatusBarWrapper } from '~/kernel/device/StatusBarWrapper';
import { SyncBarPresenter } from './SyncBarPresenter';
import { syncBarParams } from './syncBarParams';

test("the phone's status bar has the color of the bar below it, and its own again afterwards", () => {
  const checker = observable({ bar: undefined as SyncBarKind | undefined });
  const statusBar = new StatusBarWrapper();
  const setColor = vi.spyOn(statusBar, 'setColorByHexString');
  new SyncBarPresenter(checker as SyncProgressChecker, statusBar);
  runInAction(() => (checker.bar = 'process'));
  expect(setColor).toHaveBeenLastCalledWith(syncBarParams.process.color);
  runInAction(() => (checker.bar = undefined));
  expect(setColor).toHaveBeenLastCalledWith('#606472');
});
