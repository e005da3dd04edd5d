import { afterEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { ProjectsLoading } from '~/offline-store/store/pulls/ProjectsLoading';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { PlanLoaderEvents } from '~/vocabulary/events/plans/PlanLoaderEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { EditorHelper } from './EditorHelper';
import { EditorStoryClass } from './EditorStory';
import { PlanSheetMeta } from './PlanSheetMeta';

afterEach(() => vi.restoreAllMocks());

test('the way back from a sheet that could not be opened leads to the former sheet', () => {
  vi.spyOn(EditorHelper, 'isEditorClosed').mockReturnValue(false);
  vi.spyOn(ProjectsLoading, 'waitProjectsLoad').mockImplementation((go) => go(false));
  const opened: string[] = [];
  vi.spyOn(PlanSheetMeta, 'loadPlan').mockImplementation((planId, sheetId = 'first', onSheetChosen) => {
    opened.push(`${planId} ${sheetId}`);
    onSheetChosen(sheetId);
  });
  RouteCommander.install((start) => start());
  new EditorStoryClass().install();
  const goTo = (address: string) => {
    Route.pushState(address);
    Route.startRoute();
    Broadcast.trig(RouteEvents.changed, address);
  };

  goTo('/editor/pl=plan');
  Broadcast.trig(NavigationEvents.onChanged, { nextId: 'editor' } as never);
  goTo('/editor/pl=plan/st=second');
  Broadcast.trig(PlanLoaderEvents.onLoadError, 'viewer.error.notOnDevice');
  goTo('/editor/pl=plan');
  expect(opened).toEqual(['plan first', 'plan second', 'plan first']);
});
