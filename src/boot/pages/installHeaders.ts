import { installUpdateBanner } from '~/page-framework/header/installUpdateBanner';
import { makeHeaderParts } from '~/page-framework/header/makeHeaderParts';
import { FavoriteStarClass } from '~/components/older-pages/FavoriteStarClass';
import { DashMenuPresenter } from '~/components/side-menu/DashMenuPresenter';

export function installHeaders(): void {
  makeHeaderParts.fill((name) => ({ star: new FavoriteStarClass(name), makeMenu: () => new DashMenuPresenter() }));
  installUpdateBanner();
}
