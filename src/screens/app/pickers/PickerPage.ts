import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { Route } from '~/page-framework/router/Route';
import type { PageId } from '~/vocabulary/PageId';

/** A page that asks for one value. Every button goes back to the calling page, which then reads the value. */
export abstract class PickerPage extends BasePageClass {
  private readonly header: MenuHelperClass;

  constructor(id: PageId, weight: number, headerName: string = id) {
    super({ id, weight, useHistory: false });
    this.header = new MenuHelperClass(headerName);
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: this.id, menuBtn: false, onBackClick: () => this.leave() });
    this.onButton(content, 'btn-done', () => this.apply());
    this.onButton(content, 'btn-cancel', () => this.cancel());
  }

  protected abstract apply(): void;

  /** Discards the user's choice and shows the stored value again. */
  protected abstract cancel(): void;

  protected onButton(content: Elements, className: string, act: () => void): void {
    onTap(content.find('.footer-element'), className, () => {
      act();
      this.leave();
    });
  }

  protected leave(): void {
    Route.back();
  }
}
