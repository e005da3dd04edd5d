import { Broadcast } from '~/kernel/base/Broadcast';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';

export type ImportState = 'running' | 'done' | 'failed';

/** How far the documents are that the user has taken over. Outlives the list, which may be left meanwhile. */
export class DocumentImports {
  private states = new Map<string, ImportState>();

  constructor(private readonly onChange: () => void) {
    Broadcast.on(CalverinEvents.onLogout, () => this.forget());
  }

  get(id: string): ImportState | undefined {
    return this.states.get(id);
  }

  /** Rejects with the failure of `send`. */
  async run(id: string, send: () => Promise<unknown>): Promise<void> {
    const { states } = this;
    const set = (state: ImportState) => {
      states.set(id, state);
      this.onChange();
    };
    set('running');
    try {
      await send();
      set('done');
    } catch (failure) {
      set('failed');
      throw failure;
    }
  }

  /** Keeps what is on its way: a second tap would make a second plan. */
  forgetEnded(): void {
    for (const [id, state] of this.states) if (state !== 'running') this.states.delete(id);
  }

  /** A new map: what is still on its way must not reach the next user's. */
  private forget(): void {
    this.states = new Map();
  }
}
