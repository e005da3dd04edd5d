const HIDDEN = [
  '.sidemenu',
  '.navbar-page-btn',
  '.navbar-buttons--actions',
  '.navbar-button--settings',
  '.navbar-buttons--tv',
  '.submenu-controls .submenu-item:first-child',
];

/** Hides the chart server's own navigation, which would lead away from the project's charts. */
export const IFRAME_STYLES = `${HIDDEN.join(', ')} { display: none; }`;
