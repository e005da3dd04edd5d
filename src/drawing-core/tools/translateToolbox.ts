/*
 * Labels the buttons of the registered tools for which a translation exists, then sets the
 * placeholder of text tools and the 'Fit' item of the scale list. It changes elements that are
 * already there, so the tools must be registered first.
 */
import { translate } from '~/i18n/translate';
import { TextToolClass } from '../annotations/TextToolClass';
import type { Engine } from '../engine/Engine';

/** Sets the texts of the tools in the user's language. */
export function translateToolbox({ tools }: Engine): void {
  const { getTranslate } = translate;
  for (const tool of tools.getTools()) {
    const key = `viewer.tools.${tool.name()}`;
    if (translate.isExist(key)) {
      const element = tool.getEl();
      // In a tool that opens a list, the label goes to the inner element with the expanded state,
      // not to the wrapper.
      const button = element.querySelector('[aria-expanded]') ?? element;
      button.ariaLabel = getTranslate(key);
      // Some have no tooltip.
      if (element.title) element.title = button.ariaLabel;
    }
    if (tool instanceof TextToolClass) tool.setPlaceholder(getTranslate('viewer.textPlaceholder'));
  }
  const fit = tools.getTool('scaleTool')?.getEl().querySelector('[data-scale="Fit"]');
  if (fit) fit.textContent = getTranslate('viewer.fit');
}
