import { onTestFinished, vi } from 'vitest';
import { type Download, DownloadFailure } from '~/kernel/downloads/download';
import { coreComponents } from '../engine/coreComponents';
import type { Engine } from '../engine/Engine';
import { coreParts } from '../parts/coreParts';
import { FigureWithHoverClass } from '../parts/FigureWithHoverClass';
import { startTestEngine } from '../testEngine.testing';
import { FileRequester } from './FileRequester';
import { type SheetRules, usualSheetRules } from './SheetRules';

/** The response for each address: a value sent as JSON, a raw string, an error, or a promise of one of these. */
export type TestFiles = Record<string, unknown>;

/** An engine whose server is a record of files. `asked` lists the requests, `errors` what was logged as an error. */
export function startSheetEngine(files: TestFiles, rules?: Partial<SheetRules>) {
  const asked: string[] = [];
  const get = async (address: string) => {
    asked.push(address);
    const content = (await files[address]) ?? new DownloadFailure('status 404');
    if (content instanceof Error) throw content;
    return new Blob([typeof content === 'string' ? content : JSON.stringify(content)]);
  };
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => logged.mockRestore());
  const engine = startTestEngine({
    profile: {
      components: { ...coreComponents, files: (own: Engine) => new FileRequester(own, get as Download) },
      parts: { ...coreParts, defObject: FigureWithHoverClass },
      sheets: { ...usualSheetRules, ...rules },
    },
  });
  return { engine, asked, errors: () => logged.mock.calls.map(([, ...told]) => told.map(String).join(' ')) };
}
