import { useEffect, useRef, useState } from 'react';
import { translate } from '~/i18n/translate';
import { dom, type Elements } from '~/page-framework/dom/dom';
import { Templater } from '~/page-framework/dom/Templater';
import { t } from '../t';
import { drawPages } from './drawPages';
import { drawSelection } from './drawSelection';
import { drawTable } from './drawTable';
import { templates } from './templates';
import '../gallery.css';
import './older-lists.css';

type Draw = (content: Elements, say: (what: string) => void) => unknown;

const LISTS: Readonly<Record<string, { title: [string, string]; draw: Draw }>> = {
  selection: { title: ['Выбор', 'Selection'], draw: drawSelection },
  pages: { title: ['По страницам', 'Page by page'], draw: drawPages },
  table: { title: ['Таблица', 'Table'], draw: drawTable },
};

Templater.set(templates);

/** The lists of the older pages, with the tasks of the server. */
export function OlderListsSection() {
  const place = useRef<HTMLDivElement>(null);
  const [shown, setShown] = useState('selection');
  const [said, setSaid] = useState('');
  const language = translate.getCurrLang();

  useEffect(() => {
    const content = dom.parse(Templater.translate(Templater.get(`sample-lists/${shown}`)!)).filter('*');
    content.appendTo(dom(place.current!));
    LISTS[shown]!.draw(content, setSaid);
    return () => void content.remove();
  }, [language, shown]);

  return (
    <div className="older-lists">
      <nav>
        {Object.entries(LISTS).map(([name, { title }]) => (
          <button key={name} className="tq-btn" aria-pressed={name === shown} onClick={() => setShown(name)}>
            {t(...title)}
          </button>
        ))}
      </nav>
      <div ref={place} className="n-content" />
      <output role="status">{said}</output>
    </div>
  );
}
