import { renderRoot } from '../root/renderRoot';
import { DashMenu, type DashMenuSource } from './DashMenu';

/** Returns what ends the drawing. */
export const drawDashMenu = (element: HTMLElement, presenter: DashMenuSource): (() => void) =>
  renderRoot(element, <DashMenu presenter={presenter} />);
