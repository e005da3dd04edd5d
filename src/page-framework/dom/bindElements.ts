import { type Expression, parseWatch } from './parseWatch';
import { resolvePath } from './resolvePath';
import { type FieldListener, ScopeWatch } from './ScopeWatch';

type Fields = Record<string, unknown>;

/** One expression at work on an element. */
interface Drawing {
  name: string;
  element: HTMLElement;
  expression: Expression;
  /** The value that the element shows. */
  drawn: unknown;
  rows?: Rows;
  stopListening?: () => void;
}

/** What the expressions of an element drew last: a later binding of the same element takes those classes away. */
const leftBehind = new WeakMap<Element, Map<string, unknown>>();

/** Shows the fields of one object. */
class ObjectBinding implements FieldListener {
  private readonly drawings: Drawing[] = [];

  constructor(private readonly fields: Fields) {}

  draw(element: HTMLElement, expression: Expression, name: string): void {
    const { watcher, text } = expression;
    const value = this.fields[name];
    const drawing: Drawing = { name, element, expression, drawn: value };
    if (watcher) watcher.draw(element, value, leftBehind.get(element)?.get(text));
    else drawing.rows = new Rows(element, value);
    if (watcher?.listen) {
      drawing.stopListening = watcher.listen(element, (entered) => {
        this.fields[name] = entered;
      });
    }
    this.drawings.push(drawing);
  }

  get paths(): string[] {
    return this.drawings.map(({ expression }) => expression.path);
  }

  start(): void {
    ScopeWatch.add(
      this.fields,
      this.drawings.map(({ name }) => name),
      this,
    );
  }

  onField(name: string): void {
    for (const drawing of this.drawings) {
      if (drawing.name !== name) continue;
      // Read anew each time: whoever heard of the change first may have made another.
      const value = this.fields[name];
      const { drawn, element, expression, rows } = drawing;
      drawing.drawn = value;
      if (rows) rows.show(value);
      else if (value !== drawn) expression.watcher!.draw(element, value, drawn);
    }
  }

  /** `isDropped` when the elements go, too. */
  release(isDropped: boolean): void {
    ScopeWatch.remove(this.fields, this);
    for (const { element, expression, drawn, rows, stopListening } of this.drawings) {
      rows?.release();
      stopListening?.();
      if (isDropped) continue;
      const left = leftBehind.get(element) ?? new Map<string, unknown>();
      leftBehind.set(element, left.set(expression.text, drawn));
    }
  }
}

/** Elements bound to a scope; a path may lead to the field of an object inside it. */
class ElementsBinding {
  private readonly objects: ObjectBinding[] = [];
  private own?: ObjectBinding;

  constructor(private readonly scope: object) {}

  add(element: HTMLElement, expressions: readonly Expression[]): void {
    for (const expression of expressions) {
      const found = resolvePath(this.scope, expression.path);
      if (!found) continue;
      this.bindingOf(found[0]).draw(element, expression, found[1]);
    }
  }

  /** The paths in use, each once. */
  get paths(): string[] {
    return [...new Set(this.objects.flatMap((object) => object.paths))];
  }

  start(): this {
    for (const object of this.objects) object.start();
    return this;
  }

  release(isDropped = false): void {
    for (const object of this.objects) object.release(isDropped);
  }

  private bindingOf(object: object): ObjectBinding {
    if (object === this.scope && this.own) return this.own;
    const binding = new ObjectBinding(object as Fields);
    this.objects.push(binding);
    if (object === this.scope) this.own = binding;
    return binding;
  }
}

const ATTRIBUTE = 'kv-watch';
const REPEAT = 'repeat';

const expressionsOf = (element: Element) => parseWatch(element.getAttribute(ATTRIBUTE) ?? '');
const isRepeating = (element: Element) => element.getAttribute(ATTRIBUTE)!.trimStart().startsWith(REPEAT);

/** The elements and those inside them that have expressions. What a repeating element holds belongs to its rows. */
function watchedElements(roots: readonly Element[]): HTMLElement[] {
  return roots
    .flatMap((root) => [root, ...root.querySelectorAll(`[${ATTRIBUTE}]`)])
    .filter(
      (element): element is HTMLElement =>
        element.hasAttribute(ATTRIBUTE) && !element.parentElement?.closest(`[${ATTRIBUTE}^=${REPEAT}]`),
    );
}

interface Row {
  item: unknown;
  nodes: readonly ChildNode[];
  binding?: ElementsBinding;
}

/** What a repeating element holds in the template, taken out of it and ready to be copied. */
class RowTemplate {
  private static readonly known = new WeakMap<Element, RowTemplate>();

  private readonly content = document.createDocumentFragment();
  private readonly watched: readonly { expressions: readonly Expression[]; rows?: RowTemplate }[];

  static of(element: Element): RowTemplate {
    const known = RowTemplate.known.get(element);
    if (known) return known;
    const template = new RowTemplate(element);
    RowTemplate.known.set(element, template);
    return template;
  }

  private constructor(element: Element) {
    this.content.append(...element.childNodes);
    this.watched = watchedElements([...this.content.children]).map((inner) => ({
      expressions: expressionsOf(inner),
      rows: isRepeating(inner) ? RowTemplate.of(inner) : undefined,
    }));
  }

  make(item: unknown): Row {
    const content = this.content.cloneNode(true) as DocumentFragment;
    const elements = content.querySelectorAll<HTMLElement>(`[${ATTRIBUTE}]`);
    const binding = typeof item === 'object' && item ? new ElementsBinding(item) : undefined;
    for (const [index, { expressions, rows }] of this.watched.entries()) {
      const element = elements[index]!;
      if (rows) RowTemplate.known.set(element, rows);
      binding?.add(element, expressions);
    }
    const { firstChild, lastChild, childNodes } = content;
    return { item, nodes: firstChild === lastChild ? [firstChild!] : [...childNodes], binding: binding?.start() };
  }
}

/** Keeps one copy of the template for each item of a list. An item that stays keeps its copy. */
class Rows {
  private readonly template: RowTemplate;
  private rows: readonly Row[] = [];

  constructor(
    private readonly element: HTMLElement,
    list: unknown,
  ) {
    this.template = RowTemplate.of(element);
    element.replaceChildren();
    this.show(list);
  }

  release(): void {
    for (const { binding } of this.rows) binding?.release(true);
    this.rows = [];
  }

  show(list: unknown): void {
    const items: readonly unknown[] = Array.isArray(list) ? list : [];
    const { rows } = this;

    let start = 0;
    while (start < rows.length && start < items.length && rows[start]!.item === items[start]) start++;
    let [end, itemsEnd] = [rows.length, items.length];
    while (end > start && itemsEnd > start && rows[end - 1]!.item === items[itemsEnd - 1]) {
      end--;
      itemsEnd--;
    }

    const former = new Map(rows.slice(start, end).map((row) => [row.item, row]));
    const next = items.slice(start, itemsEnd).map((item) => {
      const kept = former.get(item);
      former.delete(item);
      return kept ?? this.template.make(item);
    });
    const shown = new Set(next);
    for (const row of rows.slice(start, end)) {
      if (shown.has(row)) continue;
      for (const node of row.nodes) node.remove();
      row.binding?.release(true);
    }
    this.place(next, rows[end]?.nodes[0] ?? null);
    this.rows = [...rows.slice(0, start), ...next, ...rows.slice(end)];
  }

  /** Goes backwards, so that each row finds its neighbour in place. */
  private place(rows: readonly Row[], end: ChildNode | null): void {
    let next = end;
    for (const { nodes } of rows.toReversed()) {
      for (const node of nodes.toReversed()) {
        if (node.parentNode !== this.element || node.nextSibling !== next) this.element.insertBefore(node, next);
        next = node;
      }
    }
  }
}

/** Binds the elements and those inside them to the fields that the scope has; others stay as they are written. */
export function bindElements(elements: readonly Element[], scope: object): ElementsBinding {
  const binding = new ElementsBinding(scope);
  for (const element of watchedElements(elements)) binding.add(element, expressionsOf(element));
  return binding.start();
}

export type { ElementsBinding };
