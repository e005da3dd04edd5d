import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { RouteCommanderEvents } from '~/vocabulary/events/pages/RouteCommanderEvents';
import { useCloseWithPage } from './useCloseWithPage';

test('a dialog goes with the view below it, and stays when the address only names another item', async () => {
  const onClose = vi.fn();
  const Dialog = () => {
    useCloseWithPage(true, onClose);
    return null;
  };
  const root = createRoot(document.createElement('div'));
  onTestFinished(() => root.unmount());
  flushSync(() => root.render(<Dialog />));
  Broadcast.trig(RouteCommanderEvents.onChanged, { alias: 'view', keys: { 'view-item-id': 'b' } });
  await new Promise((resolve) => setTimeout(resolve));
  expect(onClose).not.toHaveBeenCalled();
  Broadcast.trig(RouteCommanderEvents.onChanged, { alias: 'view', keys: { 'view-id': 'b' } });
  await vi.waitUntil(() => onClose.mock.calls.length);
});
