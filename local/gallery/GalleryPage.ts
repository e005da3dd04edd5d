import { createElement } from 'react';
import type { Root } from 'react-dom/client';
import { Broadcast } from '~/kernel/base/Broadcast';
import { loadPages } from '~/kernel/ports/loadPages';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { Elements } from '~/page-framework/dom/dom';
import { Templater } from '~/page-framework/dom/Templater';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { samplePageId } from '~/vocabulary/samplePageId.testing';

const SHORT_ADDRESS = /^\/gallery\/([\w-]+)$/;

/** Plain pages for the parts of the app that have no screen yet. */
export class GalleryPage extends BasePageClass {
  declare private root: Root | undefined;

  static install(): void {
    Templater.set('gallery', '<div></div>');
    PageInstanceStorage.savePage(new GalleryPage({ id: samplePageId('gallery'), weight: 1000 }));
    // A section is an argument of the page; `#gallery/<name>` is how people write it.
    const follow = () => {
      const name = SHORT_ADDRESS.exec(Route.location())?.[1];
      if (name) Route.pushState(`/gallery/section=${name}`);
    };
    follow();
    Broadcast.on(RouteEvents.changed, follow);
  }

  override prepareDomContent(content: Elements): void {
    this.root?.unmount();
    void Promise.all([import('react-dom/client'), import('./Gallery'), loadPages()]).then(
      ([{ createRoot }, { Gallery }]) => {
        if (this.content !== content) return;
        this.root = createRoot(content[0]!);
        this.root.render(createElement(Gallery));
      },
    );
  }

  /** Sections are open to all, the page itself to users, as soon as there is a page to log in on. */
  override hasAccess(): boolean {
    return CurrentUser.isLoggedIn() || RouteCommander.isExist('section') || !PageInstanceStorage.getPageById('login');
  }
}
