import { expect, onTestFinished, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { NormativeGroup } from '~/entities/normative-group/NormativeGroup';
import { settle, showMarkup, tap, textsOf } from '~/page-framework/dom/testMarkup.testing';
import { TaskCreatePopupPageClass } from './TaskCreatePopupPageClass';

const PAGE = 50;
const groups = Array.from({ length: PAGE }, (_, id) =>
  Object.assign(new NormativeGroup(), { id: `g${id}`, title: 'A' }),
);

/** The popup shows its first level, and a search is under way. */
async function openPopup() {
  onTestFinished(() => void vi.restoreAllMocks());
  onTestFinished(notify.fill(() => {}));
  const searches: { resolve(found: object[]): void; reject(failure: Error): void }[] = [];
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({
    getSelectionByAncestry: () => ({ limit: () => ({ offset: () => ({ getItems: async () => groups }) }) }),
    findWhere: () => new Promise((resolve, reject) => searches.push({ resolve, reject })),
  } as never);
  const content = showMarkup(`<div class="search-block"><input class="search-field">
    <button class="btn-search-clean"></button></div>
    <div kv-watch="repeat(items)"><b class="template-row" kv-watch="html(viewTitle)"></b></div>
    <div class="show-more" kv-watch='css(showSeeMore, {"false": "tq-hide"})'></div>`);
  const popup = new TaskCreatePopupPageClass();
  popup.prepareDomContent(content);
  popup.onShow();
  const state = () => [textsOf(content, '.template-row').length, !content.find('.show-more').hasClass('tq-hide')];
  await expect.poll(state).toEqual([PAGE, true]);
  content.find('.search-field').val('crack').trigger('input');
  // The search begins a second after the last key.
  await expect.poll(() => searches).toHaveLength(1);
  return { content, search: searches[0]!, state };
}

test('a search that is answered after it was cleared leaves the way to the next page', async () => {
  const { content, search, state } = await openPopup();
  tap(content, '.btn-search-clean');
  await expect.poll(state).toEqual([PAGE, true]);
  search.resolve([]);
  await settle();
  expect(state()).toEqual([PAGE, true]);
});

test('after a failed search, the rows of the level do not pass for what was found', async () => {
  const { search, state } = await openPopup();
  search.reject(new Error('no answer'));
  await expect.poll(state).toEqual([0, false]);
});
