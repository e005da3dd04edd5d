import { beforeAll, expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { User } from '~/entities/user/User';
import { renderRoot } from '~/components/root/renderRoot';
import { SelectUserField } from './SelectUserField';

beforeAll(() => speakInTests('en'));

test('a field for the people of one organisation offers no others, also when somebody has none', async () => {
  const users = EntityMapper.toDomainEntities(User, [
    { id: 'invited', email: 'new@site.example' },
    { id: 'brooks', name: 'Daniel Brooks', organization: 'Quay' },
    { id: 'petrov', name: 'Igor Petrov', organization: 'Monolit' },
  ]);
  const field = (
    <SelectUserField
      schema={{ title: 'Accepted by', filters: { organization: 'Quay', height: 180 } }}
      options={{ users }}
      idSchema={{ $id: 'user' }}
      onChange={() => {}}
      onUpdate={() => {}}
      onBlur={() => {}}
      onFocus={() => {}}
    />
  );
  onTestFinished(renderRoot(document.body.appendChild(document.createElement('div')), field));
  await page.getByRole('group', { name: 'Accepted by' }).getByRole('button').click();
  const dialog = page.getByRole('dialog');
  await expect.element(dialog.getByText('Daniel Brooks')).toBeVisible();
  expect(dialog.getByText('Igor Petrov').elements()).toEqual([]);
});
