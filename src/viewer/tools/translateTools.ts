import { escapeHtml } from '~/kernel/text/escapeHtml';
import type { Engine } from '~/drawing-core/engine/Engine';
import { translate } from '~/i18n/translate';
import { TextToolClass } from '~/drawing-core/annotations/TextToolClass';
import type { SelectBar } from './SelectBar';

/** Sets the texts of the toolbox and the select bar in the user's language. Hosts call it whenever they draw. */
export function translateTools({ tools, editor }: Engine): void {
  const { getTranslate } = translate;

  for (const tool of tools.getTools()) {
    const key = `viewer.tools.${tool.name()}`;
    if (translate.isExist(key)) tool.getEl().ariaLabel = getTranslate(key);
    if (tool instanceof TextToolClass) tool.setPlaceholder(getTranslate('viewer.textPlaceholder'));
  }
  const fit = tools.getTool('scaleTool')?.getEl().querySelector('[data-scale="Fit"]');
  if (fit) fit.textContent = getTranslate('viewer.fit');

  const word = (name: string) => getTranslate(`viewer.select-bar.${name}`);
  editor.create<SelectBar>('select-bar')?.setTexts({
    info: word('info'),
    infoElements: { num: word('num'), gen: word('gen'), plu: word('plu') },
    select: escapeHtml(word('selectAll')),
    deselect: escapeHtml(word('deselectAll')),
    remove: escapeHtml(word('remove')),
  });
}
