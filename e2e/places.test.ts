/*
 * Follows the list of projects, folders and plans while other users or the server change what it
 * may show. Where two sides are needed, they share one server, and the open list has to follow
 * without a reload. The tests cover moves and archiving, rights that are withdrawn and returned,
 * nested copies, and a plan that is still being converted.
 */
import { expect, test } from 'vitest';
import { connect, type Connection } from '../local/server/connect.ts';
import { openApp } from './journey.ts';
import { enter, names, press, rename, row } from './plainRows.ts';

const AT = '#gallery/places';

/** Sets who manages the site; the role is the one that the manager has. */
async function setManagers(admin: Connection, userIds: string[]): Promise<void> {
  const [project] = await admin.read('/project?name=ЖК «Речной»');
  const [role] = await admin.read('/role?name=Руководство участка');
  // The given users are the whole list: an empty one leaves the site without a manager, which the
  // test of the rights uses.
  await admin.send('POST', '/nrs/permission', { projectId: project!.id, roleId: role!.id, userIds });
}

test('what is moved out of his sight or archived leaves the list of a user, who may not move it himself', async () => {
  const { page: admin, space } = await openApp({ as: 'admin', at: AT });
  const { page: manager } = await openApp({ as: 'orlova', at: AT, space });
  for (const page of [admin, manager]) await enter(page, 'ЖК «Речной»');

  await press(manager, 'Корпус 2', 'Move');
  await manager.getByRole('button', { name: 'Move here' }).click();
  await manager.getByRole('alert').filter({ hasText: "You don't have permission to move" }).waitFor();

  await press(admin, 'Корпус 1', 'Archive');
  // Корпус 2 is still there, so the refused move has changed nothing, while Корпус 1 has gone with
  // the admin's archiving.
  await expect.poll(() => names(manager)).toEqual(['Корпус 2', 'Подземный паркинг', 'Генплан']);

  await press(admin, 'Корпус 2', 'Move');
  await admin.getByRole('button', { name: 'Projects' }).click();
  // The target is a project that the manager's own list doesn't show, as the last check confirms.
  await enter(admin, 'North Quay Business Centre');
  await admin.getByRole('button', { name: 'Move here' }).click();
  await expect.poll(() => names(manager)).toEqual(['Подземный паркинг', 'Генплан']);
  await manager.getByRole('button', { name: 'Projects' }).click();
  await expect.poll(() => names(manager)).toEqual(['ЖК «Речной»']);
});

test('a right that is taken away ends what it allowed: first the changes, then the sight', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT });
  const admin = await connect(space.url, 'admin');
  const [role] = await admin.read('/role?name=Руководство участка');
  const setRole = (policy: string[]) => admin.send('POST', '/nrs/permission', { roleId: role!.id, policy });
  await row(page, 'ЖК «Речной»').waitFor();

  // Reading is still allowed, so the row stays and can be renamed in the page, but the server
  // refuses the change.
  await setRole(['project:read', 'folder:read']);
  await rename(page, 'ЖК «Речной»', 'Мой ЖК');
  await page.getByRole('alert').filter({ hasText: "You don't have access" }).waitFor();

  await setManagers(admin, []);
  await page.getByText('Nothing here yet.').waitFor();
  // The same user is put back, and the project has to return to the page that was open all along.
  await setManagers(admin, [(await connect(space.url, 'orlova')).userId]);
  await row(page, 'ЖК «Речной»').waitFor();
});

test('projects and folders are made where the user is, copied and marked', async () => {
  const { page } = await openApp({ as: 'admin', at: AT });
  // Waits for the new row, so that the next step can enter it or add beside it.
  const add = async (name: string, button: string) => {
    await page.getByRole('textbox', { name: 'New name' }).fill(name);
    await page.getByRole('button', { name: button }).click();
    await row(page, name).waitFor();
  };
  await row(page, 'ЖК «Речной»').waitFor();
  await add('Школа', 'Add project');
  await enter(page, 'Школа');
  await add('Спортзал', 'Add project');
  await add('Чертежи', 'Add folder');
  await enter(page, 'Чертежи');
  await add('Узлы', 'Add folder');

  await page.getByRole('button', { name: 'Projects' }).click();
  await press(page, 'Школа', 'Copy');
  await press(page, 'Школа (копия)', 'Favourite');
  await row(page, 'Школа (копия)').getByRole('button', { name: 'Favourite', pressed: true }).waitFor();
  await enter(page, 'Школа (копия)');
  // The copy has brought the contents along. Узлы is missing here because it lies one level
  // deeper, in Чертежи.
  await expect.poll(() => names(page)).toEqual(['Спортзал', 'Чертежи']);
});

test('an uploaded plan shows that it is being converted, then opens with its sheet', async () => {
  const { page, space } = await openApp({ as: 'orlova', at: AT });
  await enter(page, 'ЖК «Речной»');
  const manager = await connect(space.url, 'orlova');
  // The conversion is held before the upload, as it could otherwise end before the page has shown
  // it.
  await space.setFaults({ match: 'CONVERT /plan', hold: true });
  const form = new FormData();
  // The id of the project serves as the folder, so the plan lands in the list that is open.
  form.append('folderId', (await manager.read('/project?name=ЖК «Речной»'))[0]!.id as string);
  form.append('file', new File(['%PDF'], 'Фасады.pdf'));
  await fetch(`${space.url}/nrs/plan`, { method: 'POST', headers: { 'x-auth-token': manager.token }, body: form });

  await row(page, 'Фасады').getByText('Converting plan...').waitFor();
  await space.clearFaults();
  // Without exact, the text would also match "Converting plan...", and the wait could end too
  // early.
  await row(page, 'Фасады').getByText('Plan', { exact: true }).waitFor();
  await enter(page, 'Фасады');
  await expect.poll(() => names(page)).toEqual(['Фасады']);
});
