import { useEffect, useState } from 'react';
import { notify, type NoticeVariant } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';

const SHOWN_MS = 5000;

/** Stands in for the notices of the app. */
export function Notices() {
  const [notices, setNotices] = useState<readonly { id: number; variant: NoticeVariant; text: string }[]>([]);

  useEffect(
    () =>
      notify.fill((variant, key) => {
        const notice = { id: performance.now(), variant, text: translate.getTranslate(key) };
        setNotices((shown) => [...shown, notice]);
        setTimeout(() => setNotices((shown) => shown.filter((other) => other !== notice)), SHOWN_MS);
      }),
    [],
  );

  return (
    <div className="notices" role="status">
      {notices.map(({ id, variant, text }) => (
        <div key={id} className={variant}>
          {text}
        </div>
      ))}
    </div>
  );
}
