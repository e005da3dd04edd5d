/*
 * Measures a dialog for selecting users against a plain one that draws all rows at once. Each
 * figure comes from a fresh dialog: it is rendered into its own element, opened by a click on its
 * button, measured and removed. The benches differ in the measure they pass in; without one, the
 * time of the opening itself is the figure. Drawn rows are counted through a getter on the photo,
 * which both dialogs get from the same mapping.
 */
import Dialog from '@mui/material/Dialog';
import { type ComponentProps, createElement, type ReactNode, useMemo, useState } from 'react';
import { flushSync } from 'react-dom';
import { debounce } from '~/kernel/values/debounce';
import type { User } from '~/entities/user/User';
import { UserMapper } from '~/entities/user/UserMapper';
import { UserSelectionItem } from '~/components/lists/items/UserSelectionItem';
import { renderRoot } from '~/components/root/renderRoot';
import { UserSelectField } from '~/components/selection/UserSelectField';
import { makeUsers } from '../../local/gallery/components/makeUsers.ts';
import type { Bench } from '../Bench.ts';

const users = makeUsers();
const drawnRows = new Set<string>();

/** A row reads its user's photo whenever it is drawn. */
const toViewDto = (all: readonly User[]) =>
  UserMapper.toSelectionViewDto(all).map((item) =>
    Object.defineProperty(item, 'avatar', { get: () => (drawnRows.add(item.id), '') }),
  );

const fieldProps: ComponentProps<typeof UserSelectField> = { users, isMultiSelect: true, onChange: () => {} };

/** The same rows, all of them at once. */
function PlainField() {
  const [isOpen, setIsOpen] = useState(false);
  const [text, setText] = useState('');
  const [ticked, setTicked] = useState('');
  const search = useMemo(() => debounce(setText, 300), []);
  // Maps the users again at each render, so a tick that renders the field reads the photos of all
  // rows. Object.assign below writes into the mapped item, as a spread copy would lose the
  // counting getter.
  const found = toViewDto(isOpen ? users.filter(({ name }) => name!.toLowerCase().includes(text)) : []);
  return [
    createElement('button', { key: 'add', onClick: () => setIsOpen(true) }),
    createElement(
      Dialog,
      { key: 'dialog', open: isOpen },
      createElement('input', { role: 'searchbox', onChange: ({ target }) => search(target.value) }),
      found.map((item) =>
        createElement(UserSelectionItem, {
          key: item.id,
          item: Object.assign(item, { isSelected: item.id === ticked }),
          isMultiSelect: true,
          onClickItem: ({ id }) => setTicked(id),
        }),
      ),
    ),
  ];
}

const firstRow = () => document.querySelector<HTMLElement>('[role=checkbox]');

/** Gives the time from an action to the frame that shows its result. */
async function timeOf(act: () => void, isShown: () => unknown): Promise<number> {
  const startedAt = performance.now();
  act();
  do await new Promise(requestAnimationFrame);
  while (!isShown());
  // Callbacks of requestAnimationFrame run before the frame is painted. A timer set there fires in
  // a later task, so the painting counts too.
  await new Promise((painted) => setTimeout(painted));
  return performance.now() - startedAt;
}

async function inOpenDialog(field: ReactNode, measure?: () => Promise<number>): Promise<number> {
  const place = document.body.appendChild(document.createElement('div'));
  // Renders at once, as the button is looked up and clicked right after.
  const end = flushSync(() => renderRoot(place, field));
  // The button stands in the field's own element, but the dialog is drawn elsewhere in the body,
  // so rows are looked up in the whole document.
  const opening = await timeOf(() => place.querySelector('button')!.click(), firstRow);
  await new Promise((resolve) => setTimeout(resolve, 300));
  // A measure that returns 0 keeps its 0, as ?? gives way only to null and undefined.
  const figure = (await measure?.()) ?? opening;
  end();
  place.remove();
  return figure;
}

const compare = (name: string, unit: string, measure?: () => Promise<number>): Bench => ({
  name: `${users.length} users: ${name}`,
  unit,
  run: () =>
    inOpenDialog(createElement(UserSelectField, { ...fieldProps, presenterInitProps: { toViewDto } }), measure),
  baseline: { name: 'a dialog that draws all rows', run: () => inOpenDialog(createElement(PlainField), measure) },
});

export const open = compare('the dialog opened', 'ms');

export const type = compare('from a letter to the list, with its wait', 'ms', () => {
  // insertText goes to the focused element and fires an input event, which React hands to
  // onChange.
  document.querySelector<HTMLElement>('[role=searchbox]')!.focus();
  return timeOf(
    () => document.execCommand('insertText', false, 'j'),
    () => firstRow()?.textContent.includes('James'),
  );
});

export const tick = compare('rows drawn for one tick', 'rows', async () => {
  // Forgets the rows drawn while the dialog opened.
  drawnRows.clear();
  await timeOf(
    () => firstRow()!.click(),
    () => firstRow()!.ariaChecked === 'true',
  );
  // Leaves time for late redraws. The set holds ids, so a row drawn twice counts once.
  await new Promise((resolve) => setTimeout(resolve, 300));
  return drawnRows.size;
});
