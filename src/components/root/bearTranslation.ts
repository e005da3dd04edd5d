/**
 * A browser that translates the page replaces its texts. React would then fail to remove one or to insert something
 * before it, and the whole screen would go, with all that the user has entered.
 */
export function bearTranslation(): void {
  // oxlint-disable-next-line typescript/unbound-method -- they are called with the element of each call
  const { removeChild, insertBefore } = Node.prototype;
  Node.prototype.removeChild = function (child) {
    return child.parentNode === this ? (removeChild.call(this, child) as typeof child) : child;
  };
  Node.prototype.insertBefore = function (child, next) {
    return insertBefore.call(this, child, next?.parentNode === this ? next : null) as typeof child;
  };
}
