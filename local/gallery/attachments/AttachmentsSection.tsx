/*
 * Mounts the older attachments list inside a React element and points it at a task. The effect
 * draws the template, hands it to the one shared list instance, shows it, and then looks up the
 * task without holding up the display. Leaving the section, or a change of language, hides the
 * list and removes its content, while the instance stays for the next time.
 */
import { useEffect, useRef } from 'react';
import { translate } from '~/i18n/translate';
import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sort } from '~/data/core/specification/Sort';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { dom } from '~/page-framework/dom/dom';
import { drawTemplate } from '~/page-framework/dom/drawTemplate';
import { AttachmentsTabListClass } from '~/screens/documents/attachments/AttachmentsTabListClass';
import { ObjectType } from '~/vocabulary/ObjectType';
import '../gallery.css';

/** Outlives the section, which ends when the camera's page opens. */
let list: AttachmentsTabListClass | undefined;

/** The task that the address names, else the first one. */
async function watchTask(shown: AttachmentsTabListClass): Promise<void> {
  await awaitStartContexts();
  // Without a match, exec gives null and the empty array leaves id undefined; #task-id=ab12 gives
  // ab12.
  const [, id] = /task-id=(\w+)/.exec(location.hash) ?? [];
  const query = DomainContextProvider.queryByType(ObjectType.TASK);
  const task = id
    ? await query.getById(id)
    : (
        await query.getWhere(SpecificationUtils.findAll(), { pagination: { limit: 1 }, sort: Sort.asc('createdDate') })
      )[0];
  if (task) shown.watchTask(task);
}

/** The older list of a task's files. */
export function AttachmentsSection() {
  const place = useRef<HTMLDivElement>(null);
  const language = translate.getCurrLang();
  useEffect(() => {
    const content = drawTemplate('attachments/blocks/tab-attachments').appendTo(dom(place.current!));
    // Created once and used again on later mounts, so prepareContent has to give it the newly
    // drawn content before onShow.
    const shown = (list ??= new AttachmentsTabListClass({ search: true }));
    shown.prepareContent(content);
    shown.onShow();
    watchTask(shown).catch(showFailure);
    return () => {
      shown.onHide();
      content.remove();
    };
  }, [language]);
  return <div ref={place} className="n-content" />;
}
