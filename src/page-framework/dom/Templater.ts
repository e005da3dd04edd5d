import { makeLogger } from '~/kernel/base/makeLogger';
import { translate } from '~/i18n/translate';

/** Maps a whole placeholder, such as "{{acceptTypes}}", to its replacement. */
export type TemplateArguments = Readonly<Record<string, string>>;

type Texts = Readonly<Record<string, string>>;

const INCLUDE = /\{\{include\((.*?)\}\}/gi;
const PLACEHOLDER = /\{\{[^{}]*\}\}/g;

const logger = makeLogger('templater');

const fill = (text: string, args: TemplateArguments = {}): string =>
  Object.entries(args).reduce((filled, [placeholder, value]) => filled.replaceAll(placeholder, () => value), text);

/** Reads "name)" or "name, {"argument": "value"})". */
function parseInclude(call: string): [name: string, args?: TemplateArguments] {
  const content = call.slice(0, -1);
  const comma = content.indexOf(',');
  if (comma < 0) return [content];
  const json = content.slice(comma + 1).trim();
  try {
    const entries = Object.entries(JSON.parse(json) as object).map(([name, value]) => [`{{${name}}}`, String(value)]);
    return [content.slice(0, comma), Object.fromEntries(entries) as TemplateArguments];
  } catch {
    logger.error('trying to parse not correct template include() constiables', json);
    return [content.slice(0, comma)];
  }
}

/** The HTML templates of the older pages. A template's includes are expanded at its first use. */
export class TemplaterClass {
  private readonly defined = new Map<string, string>();
  private substitutes = new Map<string, string>();
  private readonly compiled = new Map<string, string>();
  /** For each template, the templates that include it directly. */
  private readonly includers = new Map<string, Set<string>>();
  private readonly expanding = new Set<string>();
  private readonly listeners: ((names: ReadonlySet<string>) => void)[] = [];

  constructor(private readonly words: () => Texts = translate.getWordsAsList) {}

  /** Registers templates. If a name is registered twice, the first text is kept. */
  set(templates: Texts): void;
  set(name: string, text: string): void;
  set(templates: Texts | string, text = ''): void {
    if (typeof templates === 'string') return this.set(templates ? { [templates]: text } : {});
    for (const [name, markup] of Object.entries(templates)) {
      if (this.defined.has(name)) logger.warn(`template "${name}" already defined`);
      else this.defined.set(name, markup);
    }
  }

  has(name: string): boolean {
    return this.defined.has(name);
  }

  /** The text with its includes and arguments, not yet translated. */
  get(name: string, args?: TemplateArguments): string | undefined {
    if (!this.compiled.has(name)) this.compile(name);
    return this.process(name, args);
  }

  /** Like `get`, but returns undefined for a template that has not been compiled yet. */
  process(name: string, args?: TemplateArguments): string | undefined {
    const text = this.compiled.get(name);
    return text === undefined ? undefined : fill(text, args);
  }

  /** Returns the text as it was registered, with its includes not expanded. */
  getDefined(name: string): string | undefined {
    if (!this.defined.has(name)) logger.error('trying to get not defined template', name);
    return this.defined.get(name);
  }

  /** Replaces placeholders with their translations. Those without a translation are left as they are. */
  translate(text: string): string {
    const words = this.words();
    return text.replace(PLACEHOLDER, (key) => (Object.hasOwn(words, key) ? words[key]! : key));
  }

  /** Overrides the texts of registered templates. Each call replaces all earlier overrides. */
  setSubstitute(texts: Texts = {}): void {
    const former = this.substitutes;
    this.substitutes = new Map(Object.entries(texts));
    const names = new Set([...former.keys(), ...this.substitutes.keys()]);
    const changed = new Set<string>();
    for (const name of names) {
      if (former.get(name) !== this.substitutes.get(name)) this.addWithIncluders(name, changed);
    }
    if (!changed.size) return;
    for (const name of changed) this.compiled.delete(name);
    for (const listener of this.listeners) listener(changed);
  }

  /** Subscribes to `setSubstitute`. The listener gets the changed templates and all that include them. */
  onChanged(listener: (names: ReadonlySet<string>) => void): void {
    this.listeners.push(listener);
  }

  private addWithIncluders(name: string, found: Set<string>): void {
    if (found.has(name)) return;
    found.add(name);
    for (const includer of this.includers.get(name) ?? []) this.addWithIncluders(includer, found);
  }

  private compile(name: string): void {
    const source = this.substitutes.get(name) ?? this.defined.get(name);
    if (source === undefined) return logger.error('trying to get not defined template', name);
    this.expanding.add(name);
    try {
      this.compiled.set(name, this.expand(source, name));
    } finally {
      this.expanding.delete(name);
    }
  }

  private expand(source: string, owner: string): string {
    const includes = new Map(Array.from(source.matchAll(INCLUDE), ([whole, content]) => [whole, content!]));
    let text = source;
    for (const [whole, content] of includes) {
      const [name, args] = parseInclude(content);
      this.includers.set(name, (this.includers.get(name) ?? new Set()).add(owner));
      if (this.expanding.has(name)) {
        logger.error(`Recursive detected! Trying include \`${whole}\` in \`/${name}\` view`);
        return '';
      }
      text = text.replaceAll(whole, () => this.include(name, args));
    }
    return text;
  }

  /** Arguments may bring includes of their own. */
  private include(name: string, args?: TemplateArguments): string {
    const text = this.get(name, args) ?? '';
    if (!args) return text;
    this.expanding.add(name);
    try {
      return this.expand(text, name);
    } finally {
      this.expanding.delete(name);
    }
  }
}

export const Templater = new TemplaterClass();
