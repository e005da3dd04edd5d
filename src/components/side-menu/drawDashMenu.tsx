import { renderRoot } from '../root/renderRoot';
import { DashMenu, type DashMenuSource } from './DashMenu';

/** Returns the function that unmounts the menu. */
export const drawDashMenu = (element: HTMLElement, presenter: DashMenuSource): (() => void) =>
  renderRoot(element, <DashMenu presenter={presenter} />);
