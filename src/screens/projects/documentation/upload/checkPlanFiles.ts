import { AppConfig } from '~/kernel/config/AppConfig';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { translate } from '~/i18n/translate';
import { BIM_EXTENSIONS } from '~/vocabulary/BIM_EXTENSIONS';

type Facts = Pick<File, 'name' | 'size'>;

const EXTENSIONS = ['gif', 'jpg', 'jpeg', 'dwf', 'png', 'bmp', 'svg', 'pdf', 'xps', 'tiff', 'tif', ...BIM_EXTENSIONS];
const USUAL_LIMIT_MB = 100;
const MEGABYTE = 1_048_576;
/** A whole folder of wrong files must not fill the screen with notices. */
const MOST_MESSAGES = 5;

function refusalsOf({ name, size }: Facts): string[] {
  const takesDwg = AppConfig.features.disableDwgConvert !== true;
  const limitMb = AppConfig.maxDocumentSize || USUAL_LIMIT_MB;
  const extension = FileUtils.getExtension(name);
  const refusals: string[] = [];
  if (!EXTENSIONS.includes(extension) && !(takesDwg && extension === 'dwg')) {
    const text = translate.getTranslate(takesDwg ? 'upload.wrongExtWithDwg' : 'upload.wrongExt');
    refusals.push(`${text} - ${escapeHtml(name)}`);
  }
  if (size > limitMb * MEGABYTE) {
    const text = translate.getTranslate('upload.maxSize').replace('%q', String(limitMb));
    refusals.push(text.replace('%s', () => escapeHtml(name)));
  }
  return refusals;
}

/** Returns the files that can become plans, and error messages for the others, the last file's first. */
export function checkPlanFiles<Picked extends Facts>(
  files: readonly Picked[],
): { accepted: Picked[]; messages: string[] } {
  const refusals = files.map(refusalsOf);
  return {
    accepted: files.filter((_, index) => !refusals[index]!.length),
    messages: [...new Set(refusals.toReversed().flat())].slice(0, MOST_MESSAGES),
  };
}
