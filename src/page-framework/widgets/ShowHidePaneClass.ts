import { BasePaneClass } from '../dom/BasePaneClass';

export interface Hideable {
  isHidden?: boolean;
}

/** A pane that its template hides while `isHidden` is true. */
export class ShowHidePaneClass<Scope extends Hideable = Hideable> extends BasePaneClass<Scope> {
  override defineScope(): Scope {
    return { isHidden: false } as Scope;
  }

  show(): void {
    this.scope.isHidden = false;
  }

  hide(): void {
    this.scope.isHidden = true;
  }

  isHidden(): boolean {
    return Boolean(this.scope.isHidden);
  }
}
