import { expect, onTestFinished, test, vi } from 'vitest';
import { CurrentUser } from '~/server/session/CurrentUser';
import { UserAuthenticatorType } from '~/entities/user/UserAuthenticatorType';
import { TFAController } from './TFAController';
import { TFAPresenter } from './TFAPresenter';

const { EMAIL, GOOGLE } = UserAuthenticatorType;
const KEY = { secret: 'KEY', qr: 'data:' };

test('a key that arrives after the user has gone back to e-mail stays hidden, and a code that is checked by then changes nothing', async () => {
  const answers: (() => void)[] = [];
  const late = <T>(value: T) => new Promise<T>((resolve) => answers.push(() => resolve(value)));
  const controller = new TFAController({
    getAuthenticatorParams: () => late(KEY),
    updateAuthenticatorParams: () => late({ data: KEY }),
    validationCode: () => late(undefined),
  });
  const save = vi.fn(async () => true);
  const presenter = new TFAPresenter(async () => controller, save);
  const answer = async () => {
    await vi.waitUntil(() => answers.length);
    answers.shift()!();
  };

  const choosing = presenter.setAuthenticatorType(GOOGLE);
  await presenter.setAuthenticatorType(EMAIL);
  await answer();
  await choosing;
  expect(presenter).toMatchObject({ showSteps: false, authenticatorParams: { secret: '' } });

  const again = presenter.setAuthenticatorType(GOOGLE);
  await answer();
  await again;
  expect(presenter).toMatchObject({ showSteps: true, authenticatorParams: KEY });
  const checking = presenter.checkVerificationKeyValidation('123 456');
  await presenter.setAuthenticatorType(EMAIL);
  await answer();
  await checking;
  expect(save.mock.calls).toEqual([[{ tfaType: EMAIL }], [{ tfaType: EMAIL }]]);
});

test('once a code has been sent, no new key takes the place of the one that it belongs to', async () => {
  let accept = () => {};
  const updateAuthenticatorParams = vi.fn(async () => ({ data: KEY }));
  const controller = new TFAController({
    getAuthenticatorParams: async () => KEY,
    updateAuthenticatorParams,
    validationCode: () => new Promise((resolve) => (accept = resolve)),
  });
  const presenter = new TFAPresenter(
    async () => controller,
    async () => true,
  );
  await presenter.setAuthenticatorType(GOOGLE);
  const checking = presenter.checkVerificationKeyValidation('123456');
  await presenter.updateAuthenticatorParams();
  accept();
  await checking;
  // The button asks for the key a second after the click.
  await presenter.updateAuthenticatorParams();
  expect(updateAuthenticatorParams).not.toHaveBeenCalled();
});

test('a code that is accepted after its user has left changes nothing for the next one', async () => {
  onTestFinished(() => CurrentUser.dropUser());
  CurrentUser.setUser({ id: 'first', accessToken: 't1' });
  let accept = () => {};
  const controller = new TFAController({
    getAuthenticatorParams: async () => KEY,
    updateAuthenticatorParams: async () => ({ data: KEY }),
    validationCode: () => new Promise((resolve) => (accept = resolve)),
  });
  const save = vi.fn(async () => true);
  const presenter = new TFAPresenter(async () => controller, save);
  await presenter.setAuthenticatorType(GOOGLE);
  const checking = presenter.checkVerificationKeyValidation('123456');
  await Promise.resolve();
  CurrentUser.setUser({ id: 'next', accessToken: 't2' });
  accept();
  await checking;
  expect(save).not.toHaveBeenCalled();
});
