import { makeLogger } from '~/kernel/base/makeLogger';
import { resolvePath } from './resolvePath';
import { type FieldListener, ScopeWatch } from './ScopeWatch';
import { type Watcher, WatcherRegistry } from './WatcherRegistry';

/** A field that an element shows. */
export interface Binding {
  readonly path: string;
  /** Stops; `isDropped` when the element goes, too. */
  release(isDropped?: boolean): void;
}

/** One piece of a `kv-watch` attribute; without a watcher it repeats the element's children. */
interface Expression {
  text: string;
  path: string;
  watcher?: Watcher;
}

type Item = object;

const ATTRIBUTE = 'kv-watch';
const REPEAT = 'repeat';

const logger = makeLogger('parent-watch');

function parseExpression(text: string): Expression | undefined {
  const open = text.indexOf('(');
  const comma = text.indexOf(',');
  const close = text.lastIndexOf(')');
  const name = text.slice(0, Math.max(open, 0)).trim();
  const path = text.slice(open + 1, comma < 0 ? close : comma).trim();
  if (!name || !path) {
    logger.warn(`not correct expression "${text}"`);
    return undefined;
  }
  if (path.includes(':')) logger.error('trying to define variable name with undeclared syntax');
  if (name === REPEAT) return { text, path };
  const kind = Object.hasOwn(WatcherRegistry, name) && WatcherRegistry[name];
  if (!kind) {
    logger.error(`not correct watcher name: "${name}"`);
    return undefined;
  }
  try {
    return { text, path, watcher: kind(comma < 0 ? '' : text.slice(comma + 1, close).trim()) };
  } catch {
    logger.warn(`not correct expression "${text}"`);
    return undefined;
  }
}

/** Templates are few and their rows are many: each attribute is read once. */
const parsed = new Map<string, readonly Expression[]>();

function expressionsOf(element: Element): readonly Expression[] {
  const attribute = element.getAttribute(ATTRIBUTE) ?? '';
  let expressions = parsed.get(attribute);
  if (!expressions) {
    const pieces = attribute.split(';').map((piece) => piece.trim());
    expressions = pieces.filter(Boolean).flatMap((piece) => parseExpression(piece) ?? []);
    parsed.set(attribute, expressions);
  }
  return expressions;
}

/** What the expressions of an element drew last: a later binding of the same element takes those classes away. */
const leftBehind = new WeakMap<Element, Map<string, unknown>>();

class FieldBinding implements Binding, FieldListener {
  readonly path: string;
  private drawn: unknown;
  private readonly stopListening?: () => void;

  constructor(
    private readonly element: HTMLElement,
    private readonly expression: Expression & { watcher: Watcher },
    private readonly owner: Record<string, unknown>,
    private readonly name: string,
  ) {
    this.path = expression.path;
    this.drawn = leftBehind.get(element)?.get(expression.text);
    ScopeWatch.add(owner, name, this);
    this.draw(owner[name]);
    this.stopListening = expression.watcher.listen?.(element, (value) => {
      owner[name] = value;
    });
  }

  /** Reads the field anew: a listener before this one may have changed it again. */
  onField(): void {
    const value = this.owner[this.name];
    if (value !== this.drawn) this.draw(value);
  }

  release(isDropped?: boolean): void {
    ScopeWatch.remove(this.owner, this.name, this);
    this.stopListening?.();
    if (isDropped) return;
    const left = leftBehind.get(this.element) ?? new Map<string, unknown>();
    leftBehind.set(this.element, left.set(this.expression.text, this.drawn));
  }

  private draw(value: unknown): void {
    this.expression.watcher.draw(this.element, value, this.drawn);
    this.drawn = value;
  }
}

function bindElement(element: HTMLElement, expressions: readonly Expression[], scope: object): Binding[] {
  const bindings: Binding[] = [];
  for (const { text, path, watcher } of expressions) {
    const found = resolvePath(scope, path);
    if (!found) continue;
    const [owner, name] = found as [Record<string, unknown>, string];
    bindings.push(
      watcher
        ? new FieldBinding(element, { text, path, watcher }, owner, name)
        : new RepeatBinding(element, path, owner, name),
    );
  }
  return bindings;
}

interface Row {
  item: Item;
  nodes: readonly ChildNode[];
  bindings: readonly Binding[];
}

function dropRow({ nodes, bindings }: Row): void {
  for (const node of nodes) node.remove();
  for (const binding of bindings) binding.release(true);
}

/** What a repeating element holds in the template, taken out of it and ready to be copied. */
class RowTemplate {
  private static readonly known = new WeakMap<Element, RowTemplate>();

  private readonly content = document.createDocumentFragment();
  private readonly bound: readonly {
    steps: readonly number[];
    expressions: readonly Expression[];
    rows?: RowTemplate;
  }[];

  static of(element: Element): RowTemplate {
    const known = RowTemplate.known.get(element);
    if (known) return known;
    const template = new RowTemplate(element);
    RowTemplate.known.set(element, template);
    return template;
  }

  private constructor(element: Element) {
    for (const child of [...element.childNodes]) {
      if (child.nodeType === Node.ELEMENT_NODE || child.textContent?.trim()) this.content.append(child);
      else child.remove();
    }
    this.bound = watchedElements([...this.content.children]).map((inner) => ({
      steps: stepsTo(inner, this.content),
      expressions: expressionsOf(inner),
      rows: isRepeating(inner) ? RowTemplate.of(inner) : undefined,
    }));
  }

  make(item: Item): Row {
    const content = this.content.cloneNode(true);
    const elements = this.bound.map(({ steps }) => steps.reduce<Node>((node, step) => node.childNodes[step]!, content));
    const nodes = [...content.childNodes];
    const bindings = this.bound.flatMap(({ expressions, rows }, index) => {
      const element = elements[index] as HTMLElement;
      if (rows) RowTemplate.known.set(element, rows);
      return typeof item === 'object' && item ? bindElement(element, expressions, item) : [];
    });
    return { item, nodes, bindings };
  }
}

const isRepeating = (element: Element) => element.getAttribute(ATTRIBUTE)?.trimStart().startsWith(REPEAT) ?? false;

function stepsTo(element: Node, root: Node): number[] {
  const steps: number[] = [];
  for (let node = element; node !== root; node = node.parentNode!) {
    steps.unshift([...node.parentNode!.childNodes].indexOf(node as ChildNode));
  }
  return steps;
}

/** The elements and those inside them that have expressions. What a repeating element holds belongs to its rows. */
function watchedElements(roots: readonly Element[]): HTMLElement[] {
  return roots
    .flatMap((root) => [root, ...root.querySelectorAll(`[${ATTRIBUTE}]`)])
    .filter(
      (element) => element.hasAttribute(ATTRIBUTE) && !element.parentElement?.closest(`[${ATTRIBUTE}^=${REPEAT}]`),
    )
    .map((element) => element as HTMLElement);
}

/** Keeps one copy of the template for each item of a list. An item that stays keeps its copy. */
class RepeatBinding implements Binding, FieldListener {
  private readonly template: RowTemplate;
  private rows: readonly Row[] = [];

  constructor(
    private readonly element: HTMLElement,
    readonly path: string,
    private readonly owner: Record<string, unknown>,
    private readonly name: string,
  ) {
    this.template = RowTemplate.of(element);
    element.replaceChildren();
    ScopeWatch.add(owner, name, this);
    this.onField();
  }

  release(): void {
    ScopeWatch.remove(this.owner, this.name, this);
    for (const { bindings } of this.rows) for (const binding of bindings) binding.release(true);
    this.rows = [];
  }

  onField(): void {
    const list = this.owner[this.name];
    const items = Array.isArray(list) ? (list as Item[]) : [];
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
      if (!shown.has(row)) dropRow(row);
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
export const bindElements = (elements: readonly Element[], scope: object): Binding[] =>
  watchedElements(elements).flatMap((element) => bindElement(element, expressionsOf(element), scope));
