import { Helper } from '~/kernel/Helper';

/** What browsers put in the place of a text: the app has neither such elements nor any with a name of its own. */
const TRANSLATED = /^FONT$|-/;

/** The texts that the browser has taken out of the page, each with the translation in its place. */
const translations = new WeakMap<Node, ChildNode>();

/** Puts a text that the app changes or removes in the place of its translation. If it stays, the browser translates it anew. */
function putBack(text: Node | null): void {
  const translation = text && translations.get(text);
  if (!translation) return;
  translations.delete(text);
  if (!text.parentNode && translation.parentNode) translation.replaceWith(text);
}

function followTranslation(): void {
  const observer = new MutationObserver((changes) => {
    const places = new Map<Node, { texts: Node[]; translated: ChildNode[] }>();
    for (const { type, target, addedNodes } of changes) {
      if (type === 'characterData') putBack(target);
      for (const node of addedNodes) {
        if (!TRANSLATED.test(node.nodeName)) continue;
        if (!places.has(target)) places.set(target, { texts: [], translated: [] });
        places.get(target)!.translated.push(node as ChildNode);
      }
    }
    if (!places.size) return;
    for (const { target, removedNodes } of changes) {
      for (const node of removedNodes)
        if (node instanceof Text && !node.parentNode) places.get(target)?.texts.push(node);
    }
    for (const { texts, translated } of places.values()) {
      // With other numbers, nobody knows which translation belongs to which text.
      if (texts.length !== translated.length) continue;
      for (const [index, text] of texts.entries()) {
        translations.set(text, translated[index]!);
        observer.observe(text, { characterData: true });
      }
    }
  });
  observer.observe(document, { childList: true, subtree: true });
}

/**
 * A browser that translates the page puts elements of its own in the place of the texts. React would then fail to remove a text, or to insert
 * something before it, and the whole screen would go with all that the user has entered. A text that changes or goes would also stay as it was:
 * "Save changes" beside "Changes saved".
 */
export function bearTranslation(): void {
  // The web view of a phone translates nothing, and each row that is drawn costs a slow phone time.
  if (!Helper.isNative) followTranslation();
  // oxlint-disable-next-line typescript/unbound-method -- they are called with the element of each call
  const { removeChild, insertBefore } = Node.prototype;
  Node.prototype.removeChild = function (child) {
    putBack(child);
    return child.parentNode === this ? (removeChild.call(this, child) as typeof child) : child;
  };
  Node.prototype.insertBefore = function (child, next) {
    putBack(next);
    return insertBefore.call(this, child, next?.parentNode === this ? next : null) as typeof child;
  };
}
