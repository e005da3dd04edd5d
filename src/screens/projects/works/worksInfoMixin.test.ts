import { expect, test } from 'vitest';
import { worksInfoMixin } from './worksInfoMixin';

const counts = (opened: number, verified: number) => ({ opened, completed: 0, verified, hasDocuments: true });

test('the open level has the tasks that its works have not', () => {
  const scope = worksInfoMixin.define(true);
  worksInfoMixin.updateInfo(scope, { ...counts(10, 2), isCounted: true }, [counts(3, 0), counts(4, 2)]);
  expect(scope.currentWorkItems).toMatchObject([counts(3, 0)]);
});
