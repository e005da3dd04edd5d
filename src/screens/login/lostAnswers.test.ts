import { AxiosError, type AxiosAdapter } from 'axios';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { httpClient } from '~/server/rest/httpClient';
import { LoginPanes } from './LoginPanes';
import { LoginViewModel } from './LoginViewModel';

const MINUTE_MS = 60_000;
const PROXY_PAGE = '<!DOCTYPE html><html><body>Log in to the Wi-Fi</body></html>';

const answers = {
  lost: async (config) => {
    throw new AxiosError('Network Error', 'ERR_NETWORK', config, {});
  },
  late: (config) =>
    new Promise((_, reject) => {
      const giveUp = () => reject(new AxiosError('timeout', 'ECONNABORTED', config, {}));
      if (config.timeout) setTimeout(giveUp, config.timeout);
    }),
  'replaced by the page of a Wi-Fi': async (config) => ({
    status: 200,
    data: PROXY_PAGE,
    statusText: '',
    headers: {},
    config,
  }),
  'replaced by the time-out of a proxy': async (config) => {
    const response = { status: 504, data: PROXY_PAGE, statusText: '', headers: {}, config };
    throw new AxiosError('refused', 'ERR_BAD_RESPONSE', config, {}, response);
  },
} satisfies Record<string, AxiosAdapter>;

const notices: string[] = [];
let putBack: () => void;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  notices.length = 0;
  putBack = notify.fill((_, key) => void notices.push(key));
});

afterEach(() => {
  putBack();
  httpClient.defaults.adapter = ['xhr', 'http', 'fetch'];
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const GONE = 'system.checkServConn';
const FAILED = 'system.errorHttpParse';
const MAY_BE_SET = 'system.mayBeCreated';

test.each<[keyof typeof answers, login: string, remindPassword: string, setNewPassword: string]>([
  ['lost', GONE, GONE, MAY_BE_SET],
  ['late', GONE, GONE, MAY_BE_SET],
  ['replaced by the page of a Wi-Fi', GONE, GONE, MAY_BE_SET],
  ['replaced by the time-out of a proxy', FAILED, FAILED, MAY_BE_SET],
])(
  'with the answer %s, each way in makes one attempt, says what may have happened, and can be tried again',
  async (answer, ...expected) => {
    const send = vi.fn<AxiosAdapter>(answers[answer]);
    httpClient.defaults.adapter = send;
    const model = new LoginViewModel();
    model.switchToResetPane(['start', 'reset', 'secret']);
    model.onChangeEmailField({ target: { value: 'user@example.com' } });
    model.onChangePasswordField({ target: { value: 'Secret-12' } });
    for (const enter of [model.login, model.remindPassword, model.setNewPassword]) {
      void enter();
      await vi.advanceTimersByTimeAsync(MINUTE_MS);
      expect(model.isLoading).toBe(false);
    }
    expect(send).toHaveBeenCalledTimes(expected.length);
    expect(notices).toEqual(expected);

    model.goBack();
    expect(model.currentPane).toBe(LoginPanes.LOGIN);
  },
);
