import type { Elements } from '~/page-framework/dom/dom';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { returnToDocuments } from '../documentation/returnToDocuments';
import { AllPsdListClass } from './AllPsdListClass';

/** All plans of a project, for download to the phone. */
export class AllPsdPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(this.id);
  private readonly list = new AllPsdListClass();

  constructor() {
    super({ id: 'project-all-psd', weight: 12 });
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: 'project.all-psd.title', onBackClick: returnToDocuments });
    this.list.prepareContent(content.find('.all-psd-container'));
  }

  override onShow(): void {
    this.list.onShow();
  }

  override onHide(): void {
    this.list.onHide();
  }
}
