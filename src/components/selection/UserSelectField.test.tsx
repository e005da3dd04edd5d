import type { ComponentProps } from 'react';
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Broadcast } from '~/kernel/base/Broadcast';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { User } from '~/entities/user/User';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { ScreenProviders } from '../root/ScreenProviders';
import type { ListChange } from './ListChange';
import { UserSelectField } from './UserSelectField';

const makeUsers = (...names: string[]) => names.map((name) => EntityMapper.toDomainEntity(User, { id: name, name }));
const USERS = makeUsers('ann', 'ben', 'eve');

const onChange = vi.fn<(change: ListChange) => void>();
let place: HTMLElement;
let root: Root;

function draw(props: Partial<ComponentProps<typeof UserSelectField>>): void {
  const field = <UserSelectField users={USERS} onChange={onChange} {...props} />;
  flushSync(() => root.render(<ScreenProviders>{field}</ScreenProviders>));
}

const find = (selector: string) => document.querySelector<HTMLButtonElement>(selector);
const press = async (selector: string) => (await vi.waitUntil(() => find(selector))).click();
const ticks = () =>
  [...document.querySelectorAll('[role=checkbox]')].map(
    ({ id, ariaChecked }) => (ariaChecked === 'true' ? '+' : '') + id.slice(5),
  );

const changeLast = (ids: string[]) => onChange.mock.lastCall![0](ids);

const ADD = '[role=group] button';
const READY = '[data-ui-test=selectButton]';

beforeEach(() => {
  onChange.mockClear();
  place = document.body.appendChild(document.createElement('div'));
  root = createRoot(place);
});

afterEach(() => {
  root.unmount();
  place.remove();
});

test('ticks outlast new users and a new value, and change the latest list', async () => {
  draw({ isMultiSelect: true });
  await press(ADD);
  await expect.poll(() => find(READY)?.disabled).toBe(true);
  await press('#item-ben');
  await press(READY);
  expect(changeLast([])).toEqual(['ben']);

  draw({ isMultiSelect: true, selectedUsers: [{ id: 'ann' }, { id: 'ben' }] });
  await press(ADD);
  await press('#item-ben');
  await press('#item-eve + * input');
  const users = makeUsers('ann', 'ben', 'eve', 'kim');
  draw({ isMultiSelect: true, users, selectedUsers: [{ id: 'ben' }, { id: 'kim' }] });
  await expect.poll(ticks).toEqual(['+ann', 'ben', '+eve', 'kim']);
  await press(READY);
  expect(changeLast(['unreadable', 'ben', 'kim'])).toEqual(['unreadable', 'kim', 'eve']);

  await press(ADD);
  await press('#item-ben');
  await press('#item-kim');
  await press(READY);
  expect(changeLast(['ben', 'kim'])).toEqual([]);
});

test('a tick draws its own row again, and no other', async () => {
  const drawn: string[] = [];
  const toViewDto = (users: readonly User[]) =>
    users.map(({ id }) => ({
      id,
      name: id,
      isSelected: false,
      isArchived: false,
      organization: '',
      get avatar() {
        drawn.push(id);
        return '';
      },
    }));
  draw({ isMultiSelect: true, presenterInitProps: { toViewDto } });
  await press(ADD);
  await expect.poll(ticks).toHaveLength(3);
  drawn.length = 0;
  await press('#item-ben');
  await expect.poll(ticks).toEqual(['ann', '+ben', 'eve']);
  expect(new Set(drawn)).toEqual(new Set(['ben']));
});

test.each(['Petrov I', 'gor pet'])('a search for "%s" finds Igor Petrov', async (text) => {
  draw({ users: makeUsers('Igor Petrov', 'Victor Petrov', 'Igor Serov') });
  await press(ADD);
  await page.getByRole('searchbox').fill(text);
  const names = page.getByRole('dialog').getByText(/ov$/);
  await expect.poll(() => names.elements().map(({ textContent }) => textContent)).toEqual(['Igor Petrov']);
});

test('a single user is removed by its button, and replaced through its row', async () => {
  draw({ selectedUsers: [{ id: 'ann', name: 'ann' }] });
  await press('[role=listitem] button');
  expect(find('[role=dialog]')).toBeNull();
  await press('[role=listitem] [role=button]');
  await press('#item-eve');
  expect(onChange.mock.calls.map(([change]) => change(['ann', 'unreadable']))).toEqual([['unreadable'], ['eve']]);
  await expect.poll(() => find('[role=dialog]')).toBeNull();
});

test('the field keeps the focus when the button that was pressed goes with the change', async () => {
  const show = (ids: string[]) =>
    draw({ selectedUsers: ids.map((id) => ({ id, name: id })), onChange: (change) => show(change(ids)) });
  const focused = () => place.querySelector(':focus')?.textContent;
  show([]);
  find(ADD)!.focus();
  await press(ADD);
  await press('#item-eve');
  await expect.poll(() => find('[role=dialog]')).toBeNull();
  expect(focused()).toContain('eve');

  await press('[role=listitem] button');
  await expect.poll(() => place.querySelector(':focus')).toBe(find(ADD));
});

test('people who cannot be read do not pass for missing ones, and can be read again', async () => {
  const getByIds = vi.fn().mockRejectedValueOnce({ status: 500 }).mockResolvedValue([]);
  const query = vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getByIds } as never);
  onTestFinished(() => query.mockRestore());
  draw({ presenterInitProps: { needUpdateOrganization: true } });
  await press(ADD);
  await press('[role=dialog] [role=status] button');
  await expect.poll(() => find('#item-eve')).not.toBeNull();
});

test('the dialog closes when its page is left', async () => {
  draw({});
  await press(ADD);
  await expect.poll(() => find('#item-eve')).not.toBeNull();
  Broadcast.trig(NavigationEvents.onChanged, { prevId: null, nextId: 'login' });
  await expect.poll(() => find('[role=dialog]')).toBeNull();
});

test.each([false, true])('a disabled field has nothing to press (several: %s)', (isMultiSelect) => {
  draw({ isMultiSelect, disabled: true, selectedUsers: [{ id: 'ann', name: 'ann' }] });
  expect(place.textContent).toContain('ann');
  expect(place.querySelectorAll('button:enabled, [role=button]')).toHaveLength(0);
});
