import { type FormEvent, useState } from 'react';
import { endSession } from '~/kernel/ports/endSession';
import { RestService } from '~/server/rest/RestService';
import { showFailure } from '~/server/rest/showFailure';
import { CurrentUser, type UserRecord } from '~/server/session/CurrentUser';
import { Calverin } from '~/page-framework/app/Calverin';
import { t } from './t';

async function logIn(email: string, password: string): Promise<void> {
  try {
    const user = await new RestService().post<UserRecord>('/login', { data: { email, password } });
    CurrentUser.setUser(user);
    Calverin.announceLogin();
  } catch (failure) {
    showFailure(failure);
  }
}

export function AccountCard() {
  const [email, setEmail] = useState('admin@stroygrad.example');
  const [password, setPassword] = useState('');
  const user = CurrentUser.getCurrentUser();

  if (user) {
    return (
      <section aria-label={t('Вход', 'Account')}>
        <h2>{String(user.name)}</h2>
        <p>{String(user.position)}</p>
        <button onClick={() => endSession()}>{t('Выйти', 'Log out')}</button>
      </section>
    );
  }

  const submit = (event: FormEvent) => {
    event.preventDefault();
    void logIn(email, password);
  };
  return (
    <section aria-label={t('Вход', 'Account')}>
      <h2>{t('Вход', 'Account')}</h2>
      <form onSubmit={submit}>
        <label>
          {t('Эл. почта', 'E-mail')}
          <input
            type="email"
            value={email}
            onChange={(event) => setEmail(event.target.value)}
            autoComplete="username"
          />
        </label>
        <label>
          {t('Пароль', 'Password')}
          <input
            type="password"
            value={password}
            onChange={(event) => setPassword(event.target.value)}
            autoComplete="current-password"
          />
        </label>
        <button className="primary">{t('Войти', 'Log in')}</button>
      </form>
    </section>
  );
}
