import { readdirSync, readFileSync } from 'node:fs';

/** Mocked modules, registered contexts and texts, started services and another kind of engine stay in a page. */
const LASTING =
  /\bvi\.mock\(|\baddContext\(|\bspeakInTests\(|\bstartDataSide\b|\b(?:[A-Z]\w*|fakeSite|kvclick)\.install\(|useCafmProfile/;

/** By page, the rooms whose other tests share it. Each page takes about as long as the others. */
const SHARED: Record<string, readonly string[]> = {
  issues: ['src/screens/tasks/', 'src/screens/documents/', 'src/screens/views/'],
  forms: ['src/screens/forms/'],
  components: ['src/components/'],
  drawings: ['src/drawing-core/', 'src/viewer/', 'src/cafm-viewer/', 'src/screens/editor/'],
  data: ['src/data/', 'src/entities/', 'src/offline-store/', 'src/server/'],
  others: [''],
};

const findPage = (file: string): string =>
  LASTING.test(readFileSync(file, 'utf8'))
    ? 'alone'
    : Object.keys(SHARED).find((page) => SHARED[page]!.some((room) => file.startsWith(room)))!;

/**
 * A test file imports hundreds of modules, and to load them anew takes longer than most tests. So the files that leave nothing behind run one
 * after the other in the page of their room, and each of the others in a page of its own.
 */
export function unitPages(): { name: string; isolate: boolean; include: string[] }[] {
  const pages = new Map<string, string[]>();
  for (const folder of ['src', 'local/phone']) {
    for (const name of readdirSync(folder, { encoding: 'utf8', recursive: true })) {
      if (!/\.test\.tsx?$/.test(name)) continue;
      const file = `${folder}/${name}`;
      const page = findPage(file);
      pages.set(page, [...(pages.get(page) ?? []), file]);
    }
  }
  return [...pages].map(([page, include]) => ({ name: `unit: ${page}`, isolate: page === 'alone', include }));
}
