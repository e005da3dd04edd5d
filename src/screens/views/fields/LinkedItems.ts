import { makeObservable, observableRef, runInAction } from 'mobx';
import { HostedView } from '../display/HostedView';

/** The linked items of a field, which its view is asked for by their ids. */
export class LinkedItems extends HostedView {
  /** What the items that are shown were asked for. A link that was just added is not among them. */
  private answered: readonly string[] = [];

  constructor() {
    super();
    makeObservable<this, 'answered'>(this, { answered: observableRef });
  }

  async take(ids: readonly string[], answer?: Promise<unknown>): Promise<void> {
    await answer;
    runInAction(() => (this.answered = ids));
  }

  /** The view has returned all that it has for this user, and the item is not there. */
  isMissing = ({ id }: { id: string }): boolean => {
    const { display } = this;
    if (!display?.isDrawn || display.isLoading || display.hasFailed || display.hasMore()) return false;
    return this.answered.includes(id) && !display.items.some((item) => item.id === id);
  };
}
