import { expect, test } from 'vitest';
import { pluralForm } from './pluralForm';

test('a count takes its form of the noun', () => {
  const forms = { nom: 'план', gen: 'плана', plu: 'планов' };
  const told = [0, 1, 2, 5, 11, 12, 14, 21, 22, 25, 111, 112].map((count) => `${count} ${pluralForm(count, forms)}`);
  expect(told.join(', ')).toBe(
    '0 планов, 1 план, 2 плана, 5 планов, 11 планов, 12 планов, 14 планов, 21 план, 22 плана, 25 планов, 111 планов, 112 планов',
  );
});
