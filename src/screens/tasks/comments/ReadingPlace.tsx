import { Component, type ReactNode, type RefObject } from 'react';

interface Props {
  /** Scrolls, and is anchored at its end. */
  area: RefObject<HTMLElement | null>;
  children: ReactNode;
}

interface Place {
  row: Element;
  top: number;
}

/** Rows that come or go below what the user reads do not move it. Not every browser sees to that by itself. */
export class ReadingPlace extends Component<Props> {
  override getSnapshotBeforeUpdate(): Place | null {
    const area = this.props.area.current!;
    const { top } = area.getBoundingClientRect();
    const row = Array.from(area.querySelectorAll('li')).find((each) => each.getBoundingClientRect().bottom > top);
    return row ? { row, top: row.getBoundingClientRect().top } : null;
  }

  override componentDidUpdate(_props: Props, _state: unknown, before: Place | null): void {
    if (!before?.row.isConnected) return;
    const moved = before.row.getBoundingClientRect().top - before.top;
    // Any assignment would end the movement of a finger's flick.
    if (Math.abs(moved) >= 1) this.props.area.current!.scrollTop += moved;
  }

  override render(): ReactNode {
    return <div style={{ position: 'relative', flex: 'none' }}>{this.props.children}</div>;
  }
}
