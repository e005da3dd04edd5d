/*
 * Keeps the text of a search field in the scope and derives isEmpty from it, leaving it to
 * subclasses when to search.
 */
import { BasePaneClass } from '../../dom/BasePaneClass';
import type { Elements } from '../../dom/dom';
import { onTap } from '../../dom/onTap';

export interface SearchScope {
  /** A translation key or plain text. */
  placeholder: string;
  maxLength: number;
  type: string;
  value: string;
  isEmpty: boolean;
}

/** What the widgets over the template "panes/search-block" share. */
export abstract class BoundSearchPane<Scope extends SearchScope> extends BasePaneClass<Scope> {
  override defineScope(): Scope {
    return { placeholder: '', maxLength: 1000, type: 'text', value: '', isEmpty: true } as Scope;
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    if (!content?.length) return;
    // Set here for the value present at the start; the watcher below follows later changes. Blanks
    // count as empty, since getValue trims them.
    this.scope.isEmpty = !this.getValue();
    this.onScopeFieldChanged('value', () => void (this.scope.isEmpty = !this.getValue()));
    onTap(content, 'btn-search-clean', () => {
      // The field is emptied before onCleaned runs, so a subclass that calls getValue there gets
      // an empty string.
      this.reset();
      content.find('.search-field').trigger('focus');
      this.onCleaned();
    });
  }

  getValue(): string {
    return this.scope.value?.trim() ?? '';
  }

  reset(): void {
    this.scope.value = '';
  }

  protected abstract onCleaned(): void;
}
