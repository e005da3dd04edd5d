import { type FormEvent, useCallback, useEffect, useState } from 'react';
import type { PhoneEntry } from '~/kernel/bridge/PhoneBridge';
import { FileApi } from '~/kernel/device/FileApi';
import { t } from './t';

const FOLDER = 'temp';

export function FilesCard() {
  const [names, setNames] = useState<readonly string[]>();
  const [text, setText] = useState('');

  const load = useCallback(() => {
    FileApi.getFolderEntries(FOLDER, (hasFailed, _code, entries?: PhoneEntry[]) => {
      setNames(hasFailed ? undefined : entries?.map(({ name }) => name));
    });
  }, []);
  useEffect(() => FileApi.onReady(load), [load]);

  const save = (event: FormEvent) => {
    event.preventDefault();
    FileApi.write(`${FOLDER}/${text}.txt`, text, load);
    setText('');
  };

  return (
    <section aria-label={t('Файлы на устройстве', 'Files on the device')}>
      <h2>{t('Файлы на устройстве', 'Files on the device')}</h2>
      {names ? (
        <>
          <ul>
            {names.map((name) => (
              <li key={name}>{name}</li>
            ))}
          </ul>
          <form onSubmit={save}>
            <label>
              {t('Заметка', 'Note')}
              <input value={text} onChange={(event) => setText(event.target.value)} />
            </label>
            <button disabled={!text}>{t('Сохранить', 'Save')}</button>
          </form>
        </>
      ) : (
        <p>{t('Хранятся только на телефоне.', 'Kept on a phone only.')}</p>
      )}
    </section>
  );
}
