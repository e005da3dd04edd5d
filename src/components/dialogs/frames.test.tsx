import { type ReactNode, useState } from 'react';
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { dropStrayPresses } from '~/page-framework/dom/dropStrayPresses';
import { ScreenProviders } from '../root/ScreenProviders';
import { DialogWithActions } from './DialogWithActions';
import { DialogWithTabs } from './DialogWithTabs';
import { InformationTab } from './parts/InformationTab';
import { TabFrame } from './parts/TabFrame';
import { UniversalDialog } from './UniversalDialog';

let root: Root;

const draw = (node: ReactNode) => flushSync(() => root.render(<ScreenProviders>{node}</ScreenProviders>));
const press = (selector: string) =>
  flushSync(() => {
    for (const type of ['mousedown', 'click']) {
      document.querySelector(selector)!.dispatchEvent(new MouseEvent(type, { bubbles: true }));
    }
  });

beforeEach(() => void (root = createRoot(document.createElement('div'))));
afterEach(() => root.unmount());

test.each([
  [false, 0],
  [true, 1],
])('a click beside a dialog with actions closes it only when no button does (hidden: %s)', (hideCloseButton, calls) => {
  const onClose = vi.fn();
  draw(<DialogWithActions isOpen onClose={onClose} hideCloseButton={hideCloseButton} />);
  press('.MuiDialog-container');
  expect(onClose).toHaveBeenCalledTimes(calls);
});

test.each([
  ['window', true],
  ['sheet', false],
])('a double click on a button that closes its %s presses it once', async (_, isWideScreen) => {
  onTestFinished(dropStrayPresses());
  const [onSave, onConfirm] = [vi.fn(), vi.fn()];
  function Owner() {
    const [isSaved, setIsSaved] = useState(false);
    const save = () => (onSave(), setIsSaved(true));
    return (
      <>
        <UniversalDialog isOpen={!isSaved} isWideScreen={isWideScreen} actions={[{ title: 'Save', onClick: save }]} />
        <UniversalDialog
          isOpen={isSaved}
          isWideScreen={isWideScreen}
          actions={[{ title: 'Yes', onClick: onConfirm }]}
        />
      </>
    );
  }
  draw(<Owner />);
  await page.getByRole('button', { name: 'Save' }).dblClick();
  expect([onSave.mock.calls.length, onConfirm.mock.calls.length]).toEqual([1, 0]);
  await page.getByRole('button', { name: 'Yes' }).click();
  expect([onSave.mock.calls.length, onConfirm.mock.calls.length]).toEqual([1, 1]);
});

test('what is typed in a dialog stays when the tablet is turned', () => {
  for (const isWideScreen of [true, false]) {
    draw(
      <UniversalDialog isOpen isWideScreen={isWideScreen}>
        <input className="typed" />
      </UniversalDialog>,
    );
    const field = document.querySelector<HTMLInputElement>('.typed')!;
    if (isWideScreen) field.value = 'half a word';
    else expect(field.value).toBe('half a word');
  }
});

test('a field keeps the focus when the tablet is turned back, and the menu of tabs returns', () => {
  const drawTabs = (isTabletScreen: boolean) => {
    const content = (
      <TabFrame title="" isTabletScreen={isTabletScreen}>
        <input className="typed" />
      </TabFrame>
    );
    const tabs = ['main', 'files'].map((id) => ({ id, label: id, uiTestId: id, renderElement: content }));
    draw(<DialogWithTabs open isTabletScreen={isTabletScreen} tabs={tabs} />);
  };
  drawTabs(true);
  press('[data-ui-test=tabsMenuButton]');
  press('[data-ui-test=files]');
  drawTabs(false);
  document.querySelector<HTMLElement>('.typed')!.focus();
  drawTabs(true);
  expect(document.activeElement?.className).toBe('typed');
});

test.each([true, false])(
  'the keyboard of a phone held sideways leaves room for the line that is typed (window: %s)',
  async (isWideScreen) => {
    const { innerWidth, innerHeight } = window;
    await page.viewport(844, 180);
    draw(
      <UniversalDialog isOpen isWideScreen={isWideScreen} title="New issue" actions={[{ title: 'Create' }]}>
        <input className="typed" />
      </UniversalDialog>,
    );
    const field = document.querySelector('.typed')!;
    field.scrollIntoView({ block: 'nearest' });
    const { left, top, bottom } = field.getBoundingClientRect();
    const seen = [top + 1, bottom - 1].map((y) => document.elementFromPoint(left + 9, y));
    await page.viewport(innerWidth, innerHeight);
    expect(seen).toEqual([field, field]);
  },
);

test('with that keyboard, a dialog that fills the screen leaves no strip of the page above it', async () => {
  const { innerWidth, innerHeight } = window;
  await page.viewport(844, 180);
  draw(<DialogWithTabs open fullScreen tabs={[{ id: 'main', label: 'Main', renderElement: <i /> }]} />);
  const { top, bottom } = document.querySelector('.MuiDialog-paper')!.getBoundingClientRect();
  await page.viewport(innerWidth, innerHeight);
  expect([top, bottom]).toEqual([0, 180]);
});

test('a double click opens a dialog, and neither closes it nor presses a button in it', async () => {
  onTestFinished(dropStrayPresses());
  const onClose = vi.fn();
  function Opener() {
    const [isOpen, setIsOpen] = useState(false);
    return (
      <>
        <button onClick={() => setIsOpen(true)}>Add</button>
        <DialogWithActions isOpen={isOpen} hideCloseButton onClose={onClose} />
      </>
    );
  }
  const place = document.body.appendChild(document.createElement('div'));
  flushSync(() => root.unmount());
  root = createRoot(place);
  draw(<Opener />);
  await page.getByRole('button', { name: 'Add' }).dblClick();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  expect(onClose).not.toHaveBeenCalled();
  press('.MuiDialog-container');
  expect(onClose).toHaveBeenCalledOnce();
});

const tab = { id: 'works', label: 'Tab', renderElement: <InformationTab isDesktopScreen title="Works" data={[]} /> };

test.each([
  <DialogWithActions key="actions" isOpen modalTitle="Works" onClose={vi.fn()} />,
  <UniversalDialog key="window" isOpen isWideScreen title="Works" />,
  <DialogWithTabs key="tabs" open isDesktopScreen tabs={[tab]} />,
])('a dialog is named by its heading, without the buttons beside it', async (dialog) => {
  draw(dialog);
  await expect.element(page.getByRole('dialog', { name: 'Works', exact: true })).toBeVisible();
});

test('tabs hear of the choice of the user, the former first, and not of the index of their owner', () => {
  const heard: string[] = [];
  const drawAt = (index: number) => {
    const tabs = ['main', 'files', 'history'].map((id) => ({
      id,
      label: id,
      uiTestId: id,
      renderElement: <InformationTab isMobileScreen data={[{ title: 'Tab', value: id }]} />,
      onOpen: () => heard.push(`open ${id}`),
      onClose: () => heard.push(`close ${id}`),
    }));
    draw(<DialogWithTabs open isMobileScreen tabs={tabs} currentTabIndex={index} />);
    return document.querySelector('dd')!.textContent;
  };

  expect(drawAt(2)).toBe('history');
  for (const id of ['history', 'files']) {
    press('[data-ui-test=tabsMenuButton]');
    press(`[data-ui-test=${id}]`);
  }
  expect(document.activeElement?.textContent, 'Escape needs the focus inside').toBe('files');
  expect([drawAt(2), drawAt(0)]).toEqual(['files', 'main']);
  expect(heard).toEqual(['close history', 'open files']);
});
