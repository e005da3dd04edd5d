/*
 * Lists the entities of a chosen type and lets their names be edited in place where the type
 * allows it. Choosing a type swaps the kind, which useItems turns into items and Row into small
 * forms. A saved name is not written to the list here: it goes to the server by kind.rename and
 * comes back when useItems reads again, which remakes the row through its key.
 */
import { type FormEvent, useState } from 'react';
import { showFailure } from '~/server/rest/showFailure';
import { t } from '../t';
import { type Item, type Kind, kinds, nameOf } from './kinds';
import { useItems } from './useItems';
import '../gallery.css';
import './entities.css';

/** Shows the entities of a type as screens get them, and takes edits. */
export function EntitiesSection() {
  // The "!" rests on kinds having at least one entry. The state holds the entry itself, so the
  // pressed button is found by reference.
  const [kind, setKind] = useState(kinds[0]!);
  // Undefined while the items of this kind have not arrived, which marks the section as busy; an
  // empty array means that there are none.
  const items = useItems(kind);

  return (
    <div className="gallery entities">
      <header>
        <h1>{t('Данные', 'Entities')}</h1>
      </header>
      <div className="kinds" role="group" aria-label={t('Вид', 'Type')}>
        {kinds.map((each) => (
          <button key={each.type} aria-pressed={each === kind} onClick={() => setKind(each)}>
            {t(...each.title)}
          </button>
        ))}
      </div>
      <section aria-label={t(...kind.title)} aria-busy={!items}>
        <ul>
          {items?.map((item) => (
            <Row key={`${item.id} ${nameOf(item, kind)}`} item={item} kind={kind} />
          ))}
        </ul>
      </section>
    </div>
  );
}

/** Made anew when the name has changed: what the server says replaces what was typed. */
function Row({ item, kind }: { item: Item; kind: Kind }) {
  const savedName = nameOf(item, kind);
  // Takes the saved name at mount only. The row's key contains that name, so a new one from the
  // server mounts a fresh row with fresh text.
  const [name, setName] = useState(savedName);
  const isChanged = name !== savedName;

  async function save(event: FormEvent): Promise<void> {
    // Without it the browser would submit the form itself and load the page anew.
    event.preventDefault();
    try {
      // Kinds with no rename have a read-only input, and for them this does nothing.
      await kind.rename?.(item.id, name);
    } catch (failure) {
      // The typed text stays after a failure, and with it the Save button, so one can try again.
      showFailure(failure);
    }
  }

  return (
    <li>
      <form onSubmit={(event) => void save(event)}>
        <input
          aria-label={t('Имя', 'Name')}
          value={name}
          readOnly={!kind.rename}
          onChange={(event) => setName(event.target.value)}
        />
        {isChanged && <button className="primary">{t('Сохранить', 'Save')}</button>}
      </form>
      <small>{kind.describe?.(item as never)}</small>
    </li>
  );
}
