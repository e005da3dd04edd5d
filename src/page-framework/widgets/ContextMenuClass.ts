import type { Release } from '~/kernel/base/Release';
import { Helper } from '~/kernel/Helper';
import { latestOnly } from '~/kernel/values/latestOnly';
import type { Elements } from '../dom/dom';
import { drawTemplate } from '../dom/drawTemplate';
import { followArrows } from '../dom/followArrows';
import { Route } from '../router/Route';

export interface ContextMenuAction {
  dataAction: string;
  icon?: string;
  /** Already translated. */
  title: string;
  /** Dims the entry. `onClick` is still called, and tells the user why it refuses. */
  isDimmed?: boolean;
  onClick?: () => unknown;
}

const MARGIN_PX = 8;

/** A context menu. Opening it again closes the previous one. */
export class ContextMenuClass {
  private parts?: Elements;
  private opener?: HTMLElement;
  private stopAwaitingBack?: Release;
  private readonly openings = latestOnly();

  constructor(private readonly isMobile: boolean = Helper.isMobile) {}

  /** Opens the menu when its actions are known, unless it was closed or another one requested in the meantime. */
  async openWhenKnown(
    actions: Promise<readonly ContextMenuAction[]>,
    position: { top: number; left: number },
  ): Promise<void> {
    const isNewest = this.openings.next();
    const known = await actions;
    if (known.length && isNewest()) this.openContextMenu(known, position);
  }

  openContextMenu(
    actions: readonly ContextMenuAction[],
    position: { top: number; left: number },
    onAction?: (dataAction: string) => unknown,
  ): void {
    this.closeContextMenu();
    this.opener = document.activeElement as HTMLElement | undefined;
    const backdrop = drawTemplate('context-menu/context-menu-wrapper');
    const menu = drawTemplate('context-menu/context-menu');
    const list = menu.find('.context-menu-options');
    for (const action of actions) list.append(this.makeOption(action, onAction));
    this.parts = backdrop.add(menu).appendTo(document.body);
    this.stopAwaitingBack = Route.closeOnBack(() => this.closeContextMenu());

    backdrop.on('click', () => this.closeContextMenu());
    followArrows(list, '.context-menu-option');
    menu.on('keydown', (event) => {
      if (event.key !== 'Escape' && event.key !== 'Tab') return;
      event.preventDefault();
      event.stopPropagation();
      this.closeContextMenu();
    });
    if (this.isMobile) {
      backdrop.addClass('context-menu-wrapper-mobile');
      menu.addClass('context-menu-mobile');
      list.removeClass('context-menu-options').addClass('context-menu-options-mobile');
    } else menu.css(insideWindow(menu[0]!, position));
    list.children().first().trigger('focus');
  }

  closeContextMenu(): void {
    this.openings.drop();
    this.stopAwaitingBack?.();
    if (!this.parts) return;
    const hadFocus = this.parts.has(document.activeElement ?? document.body).length > 0;
    this.parts.remove();
    this.parts = undefined;
    if (hadFocus) this.opener?.focus({ preventScroll: true });
  }

  private makeOption(action: ContextMenuAction, onAction?: (key: string) => unknown) {
    const { dataAction, icon, title, isDimmed, onClick } = action;
    const option = drawTemplate('context-menu/context-menu-option').attr('data-action', dataAction);
    if (isDimmed) option.attr('aria-disabled', 'true');
    option.find('.li-icon').addClass(icon ?? '');
    option.find('.li-text').text(title);
    return option.on('click', () => {
      this.closeContextMenu();
      onClick?.();
      onAction?.(dataAction);
    });
  }
}

/** Moves the menu's position as far as needed to keep it inside the window. */
function insideWindow(menu: HTMLElement, { top, left }: { top: number; left: number }): { top: number; left: number } {
  const right = window.scrollX + document.documentElement.clientWidth - menu.offsetWidth - MARGIN_PX;
  const bottom = window.scrollY + window.innerHeight - menu.offsetHeight - MARGIN_PX;
  return { top: Math.max(MARGIN_PX, Math.min(top, bottom)), left: Math.max(MARGIN_PX, Math.min(left, right)) };
}
