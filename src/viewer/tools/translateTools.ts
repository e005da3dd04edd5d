import { escapeHtml } from '~/kernel/text/escapeHtml';
import type { Engine } from '~/drawing-core/engine/Engine';
import { translate } from '~/i18n/translate';
import { translateToolbox } from '~/drawing-core/tools/translateToolbox';
import type { SelectBar } from './SelectBar';

/** Sets the texts of the toolbox and the select bar in the user's language. Hosts call it whenever they draw. */
export function translateTools(engine: Engine): void {
  const { getTranslate } = translate;
  translateToolbox(engine);
  const word = (name: string) => getTranslate(`viewer.select-bar.${name}`);
  engine.editor.create<SelectBar>('select-bar')?.setTexts({
    info: word('info'),
    infoElements: { num: word('num'), gen: word('gen'), plu: word('plu') },
    select: escapeHtml(word('selectAll')),
    deselect: escapeHtml(word('deselectAll')),
    remove: escapeHtml(word('remove')),
  });
}
