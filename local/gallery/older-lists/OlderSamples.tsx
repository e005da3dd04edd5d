/*
 * Shows a set of samples as a row of buttons, draws the chosen one and prints what it says below.
 * React renders only the frame; the sample itself is drawn from a template into an empty div by an
 * effect, which also removes it. The choice and the last message lie in one observable that all
 * users of the component share.
 */
import { action, observable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { translate } from '~/i18n/translate';
import { showFailure } from '~/server/rest/failures/showFailure';
import { dom, type Elements } from '~/page-framework/dom/dom';
import { drawTemplate } from '~/page-framework/dom/drawTemplate';
import { t } from '../t';
import { translateSample } from './translateSample';
import '../gallery.css';
import './older-lists.css';

export type Say = (what: string) => void;

export interface Sample {
  title: [russian: string, english: string];
  draw: (content: Elements, say: Say) => unknown;
}

/** Outlives the section, which ends whenever a sample opens another page. */
const state = observable({ chosen: '', said: '' });
const say: Say = action((what: string) => void (state.said = what));
/**
 * The old message is dropped along with the old sample, as it came from there.
 */
const choose = action((chosen: string) => Object.assign(state, { chosen, said: '' }));

interface Props {
  folder: string;
  samples: Readonly<Record<string, Sample>>;
}

/** Shows one sample at a time, over the template "<folder>/<its name>", and what it has to say. */
export const OlderSamples = observer(({ folder, samples }: Props) => {
  const place = useRef<HTMLDivElement>(null);
  // The shared choice may name a sample of another set: "groups" from the lists is no key of the
  // widgets, so their first one, "filters", is shown.
  const shown = state.chosen in samples ? state.chosen : Object.keys(samples)[0]!;
  const language = translate.getCurrLang();

  // The language is not read inside, but as a dependency it makes the sample be drawn and
  // translated anew.
  useEffect(() => {
    const content = drawTemplate(`${folder}/${shown}`).appendTo(dom(place.current!));
    translateSample(content);
    // Promise.resolve lets draw be plain or async; a rejection is shown either way.
    Promise.resolve(samples[shown]!.draw(content, say)).catch(showFailure);
    return () => void content.remove();
  }, [folder, samples, language, shown]);

  return (
    <div className="older-lists">
      <nav>
        {Object.entries(samples).map(([name, { title }]) => (
          <button key={name} className="tq-btn" aria-pressed={name === shown} onClick={() => choose(name)}>
            {t(...title)}
          </button>
        ))}
      </nav>
      <main className="n-content">
        <h2>{t(...samples[shown]!.title)}</h2>
        <div ref={place} />
      </main>
      <output>{state.said}</output>
    </div>
  );
});
