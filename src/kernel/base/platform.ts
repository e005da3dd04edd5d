const userAgent = navigator.userAgent;

/** Where the app runs. */
export const platform = {
  /** True in the phone app, which defines `phoneBridge` before the app's modules run. */
  get isNative(): boolean {
    return Boolean(globalThis.phoneBridge);
  },
  isMobile: /mobile/i.test(userAgent),
  isIE: /MSIE|Trident/.test(userAgent),
};
