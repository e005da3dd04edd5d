import type { BasePageClass } from '~/page-framework/pages/BasePageClass';

/** How each page behind the login is made, by its id. A page without a line here does not exist yet. */
export const pageMakers: Readonly<Record<string, () => BasePageClass>> = {
  //
};
