/*
 * Shows the current organisation and lets the user leave it or connect to one by its address.
 * Subnet decides which of the two is drawn: with a subnet domain there is a button to leave,
 * otherwise a form whose address goes to Subnet.login.
 */
import { type FormEvent, useState } from 'react';
import { AppConfig } from '~/kernel/config/AppConfig';
import { notify } from '~/kernel/ports/notify';
import { Subnet } from '~/page-framework/organisation/Subnet';
import type { HttpResult } from '~/server/older/HttpResult';
import { t } from './t';

export function OrganisationCard() {
  const [address, setAddress] = useState(() => new URL('org/stroygrad', document.baseURI).href);
  const [isBusy, setIsBusy] = useState(false);

  const enter = (event: FormEvent) => {
    event.preventDefault();
    setIsBusy(true);
    // The callback ends the busy state on success as well as on failure, so the button can be used
    // again; detail is read as an HttpResult just in the failing case.
    Subnet.login(address, (hasFailed, detail) => {
      setIsBusy(false);
      if (hasFailed) notify('error', (detail as HttpResult).message ?? 'error');
    });
  };

  return (
    <section aria-label={t('Организация', 'Organisation')}>
      <h2>{t('Организация', 'Organisation')}</h2>
      <p>{AppConfig.subnet.name || t('Не выбрана', 'None')}</p>
      {Subnet.hasSubnetDomain() ? (
        <button onClick={() => Subnet.logout()}>{t('Покинуть организацию', 'Leave the organisation')}</button>
      ) : (
        <form onSubmit={enter}>
          <label>
            {t('Адрес', 'Address')}
            <input value={address} onChange={(event) => setAddress(event.target.value)} />
          </label>
          <button className="primary" disabled={isBusy}>
            {t('Подключиться', 'Connect')}
          </button>
        </form>
      )}
    </section>
  );
}
