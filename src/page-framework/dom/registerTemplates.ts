import { Templater, type TemplaterClass } from './Templater';

const PATH = /^\.\/(.+)\.[^./]+$/;

/** Registers templates by their files: "./panes/search-block.html" becomes "panes/search-block". */
export function registerTemplates(
  index: Readonly<Record<string, string>>,
  templater: TemplaterClass = Templater,
): void {
  templater.set(
    Object.fromEntries(
      Object.entries(index).flatMap(([path, text]) => {
        const name = PATH.exec(path)?.[1];
        return name ? [[name, text]] : [];
      }),
    ),
  );
}
