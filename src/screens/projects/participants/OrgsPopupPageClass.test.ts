import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { FixClicks } from '~/page-framework/dom/FixClicks';
import { settle, showMarkup } from '~/page-framework/dom/testMarkup.testing';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { OrgsPopupPageClass } from './OrgsPopupPageClass';

test('a double click on an organisation gives no role to the person who appears under the pointer', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  onTestFinished(FixClicks.install());
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getAll: async () => [{ id: 'o' }] } as never);
  const place = showMarkup(`<div class="kv-container">
    <div class="templates-list" kv-watch="repeat(items)"><button class="def-item">Organisation</button></div>
    <button id="person">Person</button>
  </div>`);
  const popup = new OrgsPopupPageClass();
  popup.prepareDomContent(place);
  const [onChosen, onPerson] = [vi.fn(() => Broadcast.trig(NavigationEvents.onBeforePageShow, popup)), vi.fn()];
  place.find('#person').on('click', onPerson);
  popup.showOrganization(onChosen);
  popup.onShow();
  await settle();

  const click = (selector: string, detail: number) =>
    place.find(selector)[0]!.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail }));
  const now = Date.now();
  const clock = vi.spyOn(Date, 'now').mockReturnValue(now);
  click('.def-item', 1);
  clock.mockReturnValue(now + 200);
  click('#person', 2);
  expect(onChosen).toHaveBeenCalledExactlyOnceWith('o');
  expect(onPerson).not.toHaveBeenCalled();
});
