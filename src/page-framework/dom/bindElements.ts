import { type Expression, parseWatch } from './parseWatch';
import { resolvePath } from './resolvePath';
import { type FieldListener, ScopeWatch } from './ScopeWatch';

type Fields = Record<string, unknown>;

const ATTRIBUTE = 'kv-watch';
const REPEAT = 'repeat';

const isObject = (value: unknown): value is Fields => typeof value === 'object' && value !== null;
const expressionsOf = (element: Element) => parseWatch(element.getAttribute(ATTRIBUTE) ?? '');
const isRepeating = (element: Element) => element.getAttribute(ATTRIBUTE)!.trimStart().startsWith(REPEAT);

/** One expression of a template, with the index of its element and the name of its field. */
interface Part {
  element: number;
  expression: Expression;
  name: string;
}

/** What all copies of a template share. */
interface Plan {
  own: readonly Part[];
  /** Expressions with a dotted path, such as "task.title". Each copy resolves them to its own objects. */
  nested: readonly Part[];
  names: readonly string[];
}

function planOf(elements: readonly Element[]): Plan {
  const parts = elements.flatMap((element, index) =>
    expressionsOf(element).map((expression): Part => ({ element: index, expression, name: expression.path })),
  );
  const own = parts.filter(({ name }) => !name.includes('.'));
  const nested = parts.filter(({ name }) => name.includes('.'));
  return { own, nested, names: [...new Set(own.map(({ name }) => name))] };
}

/** The values that an element's expressions drew last, so that a later binding can remove their classes. */
const lastDrawn = new WeakMap<Element, Map<string, unknown>>();

/** Shows the fields of an object in the elements of a template. */
class Binding implements FieldListener {
  private readonly nested?: readonly Binding[];
  private rows?: Map<Part, Rows>;
  private stopListening?: (() => void)[];

  constructor(
    private readonly plan: Plan,
    private readonly elements: readonly HTMLElement[],
    private readonly fields: Fields,
  ) {
    for (const part of plan.own) {
      if (Object.hasOwn(fields, part.name)) this.start(part);
    }
    ScopeWatch.add(fields, plan.names, this);
    if (plan.nested.length) this.nested = plan.nested.flatMap((part) => this.bindNested(part));
  }

  onField(name: string, _value: unknown, former: unknown): void {
    for (const part of this.plan.own) {
      if (part.name !== name) continue;
      // Read again for each part: an earlier listener may have changed the field once more.
      const value = this.fields[name];
      if (part.expression.watcher) part.expression.watcher.draw(this.elements[part.element]!, value, former);
      else this.rows?.get(part)?.show(value);
    }
  }

  /** Pass `isDropped` when the elements are discarded too, so that nothing is recorded for a later binding. */
  release(isDropped = false): void {
    ScopeWatch.remove(this.fields, this);
    this.rows?.forEach((rows) => rows.release());
    this.stopListening?.forEach((stop) => stop());
    this.nested?.forEach((binding) => binding.release(isDropped));
    if (isDropped) return;
    for (const { element, expression, name } of this.plan.own) {
      const left = lastDrawn.get(this.elements[element]!) ?? new Map<string, unknown>();
      lastDrawn.set(this.elements[element]!, left.set(expression.text, this.fields[name]));
    }
  }

  private start(part: Part): void {
    const element = this.elements[part.element]!;
    const { watcher, text } = part.expression;
    const value = this.fields[part.name];
    if (!watcher) {
      (this.rows ??= new Map<Part, Rows>()).set(part, new Rows(element, value));
      return;
    }
    watcher.draw(element, value, lastDrawn.get(element)?.get(text));
    if (!watcher.listen) return;
    const stop = watcher.listen(element, (entered) => {
      this.fields[part.name] = entered;
    });
    (this.stopListening ??= []).push(stop);
  }

  private bindNested(part: Part): Binding[] {
    const found = resolvePath(this.fields, part.name);
    if (!found) return [];
    const [owner, name] = found;
    return [new Binding({ own: [{ ...part, name }], nested: [], names: [name] }, this.elements, owner as Fields)];
  }
}

/** Finds the roots and descendants with `kv-watch`. Skips the content of `repeat` elements, which `Rows` binds. */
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
  binding?: Binding;
}

/** The path from `root` down to `inner`, as the child index at each level. */
function stepsTo(inner: Node, root: Node): number[] {
  const steps: number[] = [];
  for (let node = inner; node !== root; node = node.parentNode!) {
    steps.unshift([...node.parentNode!.childNodes].indexOf(node as ChildNode));
  }
  return steps;
}

function follow(steps: readonly number[], root: Node): HTMLElement {
  let node = root;
  for (const step of steps) {
    node = node.firstChild!;
    for (let passed = 0; passed < step; passed++) node = node.nextSibling!;
  }
  return node as HTMLElement;
}

/** The content of a `repeat` element, moved out of it to be cloned for each row. */
class RowTemplate {
  private static readonly known = new WeakMap<Element, RowTemplate>();

  private readonly content = document.createDocumentFragment();
  /** The node to clone. A single node is cloned without its fragment, which is faster. */
  private readonly root: Node;
  private readonly plan: Plan;
  private readonly watched: readonly { steps: readonly number[]; rows?: RowTemplate }[];

  static of(element: Element): RowTemplate {
    const known = RowTemplate.known.get(element);
    if (known) return known;
    const template = new RowTemplate(element);
    RowTemplate.known.set(element, template);
    return template;
  }

  private constructor(element: Element) {
    this.content.append(...element.childNodes);
    this.root = this.content.childNodes.length === 1 ? this.content.firstChild! : this.content;
    const watched = watchedElements([...this.content.children]);
    this.plan = planOf(watched);
    this.watched = watched.map((inner) => ({
      steps: stepsTo(inner, this.root),
      rows: isRepeating(inner) ? RowTemplate.of(inner) : undefined,
    }));
    // The expressions are parsed by now, so thousands of clones need not carry the attribute.
    for (const inner of this.content.querySelectorAll(`[${ATTRIBUTE}]`)) inner.removeAttribute(ATTRIBUTE);
  }

  make(item: unknown): Row {
    const copy = this.root.cloneNode(true);
    const elements = this.watched.map(({ steps, rows }) => {
      const element = follow(steps, copy);
      if (rows) RowTemplate.known.set(element, rows);
      return element;
    });
    const binding = isObject(item) ? new Binding(this.plan, elements, item) : undefined;
    return { item, nodes: this.root === this.content ? [...copy.childNodes] : [copy as ChildNode], binding };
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

  /** Goes backwards, so that each node can be inserted before its already placed successor. */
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

/** Binds the elements and their descendants to `scope`. Expressions for fields that it lacks are ignored. */
export function bindElements(roots: readonly Element[], scope: object): { paths: string[]; release: () => void } {
  const elements = watchedElements(roots);
  const plan = planOf(elements);
  const paths = [...plan.names, ...new Set(plan.nested.map(({ name }) => name))];
  const bound = paths.filter((path) => resolvePath(scope, path));
  const binding = new Binding(plan, elements, scope as Fields);
  return { paths: bound, release: () => binding.release() };
}
