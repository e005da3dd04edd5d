import type { Elements } from '~/page-framework/dom/dom';
import { t } from '../t';

/** The samples' templates carry their own texts: `data-text="Название|Title"`. */
export function translateSample(content: Elements): void {
  for (const element of content.find('[data-text]').toArray()) {
    element.textContent = t(...(element.dataset.text!.split('|') as [string, string]));
  }
}
