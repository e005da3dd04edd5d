import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { CardWithContextMenu } from '../lists/items/CardWithContextMenu';
import { ScreenProviders } from '../root/ScreenProviders';
import { PopoverMenu } from './PopoverMenu';

const findItem = () => document.querySelector('[role=menuitem]');

test.each(['popper', 'popover', 'drawer'])(
  "a %s opens no menu of its card's, and goes with its page",
  async (variant) => {
    const place = document.body.appendChild(document.createElement('div'));
    const root = createRoot(place);
    onTestFinished(() => {
      root.unmount();
      place.remove();
    });
    const onOpenMenu = vi.fn();
    const card = (
      <CardWithContextMenu menuItems={null} onOpenMenu={onOpenMenu}>
        <PopoverMenu variant={variant} options={[{ title: 'Rename' }]} />
      </CardWithContextMenu>
    );
    flushSync(() => root.render(<ScreenProviders>{card}</ScreenProviders>));
    place.querySelector('button')!.click();

    (await vi.waitUntil(findItem)).dispatchEvent(new MouseEvent('contextmenu', { bubbles: true }));
    expect(onOpenMenu).not.toHaveBeenCalled();

    Broadcast.trig(NavigationEvents.onChanged, { prevId: null, nextId: 'login' });
    await expect.poll(findItem).toBeNull();
  },
);
