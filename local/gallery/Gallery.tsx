import { AppConfig } from '~/kernel/config/AppConfig';
import { AppVersion } from '~/kernel/config/AppVersion';
import { LanguageSwitcher } from '~/i18n/LanguageSwitcher';
import { translate } from '~/i18n/translate';
import { useOnline } from '~/server/session/useOnline';
import { sections } from './sections';
import { t } from './t';
import { useAppState } from './useAppState';
import { useSection } from './useSection';
import './gallery.css';

const LANGUAGES = { ru: 'Русский', en: 'English' };

/** Leads to the sections. */
export function Gallery() {
  useAppState();
  const isOnline = useOnline();
  const section = useSection();
  if (section) return section;

  return (
    <div className="gallery">
      <header>
        <img src="/mark.svg" alt="" width={40} height={40} />
        <div className="title">
          <h1>{translate.getTranslate('title')}</h1>
          <small>{AppConfig.subnet.name}</small>
        </div>
        <span className={isOnline ? 'connection online' : 'connection'}>
          {isOnline ? t('На связи', 'Online') : t('Нет связи', 'Offline')}
        </span>
        <div className="languages" role="group" aria-label={t('Язык', 'Language')}>
          {Object.entries(LANGUAGES).map(([code, name]) => (
            <button
              key={code}
              lang={code}
              title={name}
              aria-pressed={translate.getCurrLang() === code}
              onClick={() => LanguageSwitcher.setLang(code)}
            >
              {code.toUpperCase()}
            </button>
          ))}
        </div>
      </header>
      <main>
        <nav>
          {Object.entries(sections).map(([name, { title }]) => (
            <a key={name} href={`#gallery/${name}`}>
              {t(...title)}
            </a>
          ))}
        </nav>
      </main>
      <footer>{String(AppVersion)}</footer>
    </div>
  );
}
