import { expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { dropStrayPresses } from '~/page-framework/dom/dropStrayPresses';
import { kvclick } from '~/page-framework/dom/kvclick';
import { settle, showMarkup } from '~/page-framework/dom/testMarkup.testing';
import { OrgsPopupPageClass } from './OrgsPopupPageClass';

test('a double click on an organisation gives no role to the person who appears under the pointer', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  onTestFinished(dropStrayPresses());
  kvclick.install();
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getAll: async () => [{ id: 'o' }] } as never);
  const place = showMarkup(`<div class="kv-container">
    <div class="orgs-pane">
      <div class="templates-list" kv-watch="repeat(items)"><button class="def-item">Organisation</button></div>
    </div>
    <button id="person">Person</button>
  </div>`);
  const popup = new OrgsPopupPageClass();
  popup.prepareDomContent(place);
  const [onChosen, onPerson] = [vi.fn(() => void place.find('.templates-list').remove()), vi.fn()];
  place.find('#person').on('click', onPerson);
  popup.showOrganization(onChosen);
  popup.onShow();
  await settle();

  await userEvent.dblClick(place.find('.def-item')[0]!);
  expect(onChosen).toHaveBeenCalledExactlyOnceWith('o');
  expect(onPerson).not.toHaveBeenCalled();
});
