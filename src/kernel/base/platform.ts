const userAgent = navigator.userAgent;

/** Where the app runs. */
export const platform = {
  /** True in the phone application, whose bridge stands on the page before the app's modules. */
  get isNative(): boolean {
    return Boolean(globalThis.phoneBridge);
  },
  isMobile: /mobile/i.test(userAgent),
  isIE: /MSIE|Trident/.test(userAgent),
};
