import { expect, test } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { ApplicationEvents } from '~/vocabulary/events/ApplicationEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { dom } from '../dom/dom';
import { DimmedButtonsClass } from './DimmedButtons';

test.each([
  ['the rights arrive', () => Broadcast.trig(PermissionEvents._onReady)],
  ['the address changes', () => Broadcast.trig(RouteEvents.changed, '/project-works')],
  ['the current project has been read', () => Broadcast.trig(ApplicationEvents.currentProjectUpdated, null)],
  ['a project has moved', () => Broadcast.trig(ProjectEntriesEvents.onProjectUpdated, { id: 'p1', ancestry: '/' })],
])('a button is checked again when %s', async (_, happen) => {
  const dimmed = new DimmedButtonsClass();
  const button = dom.parse('<button></button>');
  let isAllowed = false;
  dimmed.install();
  dimmed.dimUnless(button, () => isAllowed);
  const seen = [button.attr('aria-disabled')];
  for (isAllowed of [true, false]) {
    happen();
    await Promise.resolve();
    seen.push(button.attr('aria-disabled'));
  }
  expect(seen).toEqual(['true', undefined, 'true']);
});
