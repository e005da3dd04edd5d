import { registerLateWords } from '~/i18n/registerLateWords';
import { registerTemplates } from '~/page-framework/dom/registerTemplates';
import { substituteTemplates } from '~/page-framework/dom/substituteTemplates';
import { MaterialInput } from '~/page-framework/widgets/MaterialInput';
import { StartTemplates } from '~/templates/StartTemplates';
import { TemplateIndex } from '~/templates/TemplateIndex';
import { installHeaders } from './installHeaders';
import { registerLegacyPages } from './registerLegacyPages';

/**
 * What is installed, in this order, when the code behind the login arrives: during the start for somebody who is logged
 * in, else while he logs in.
 */
export const lateParticipants: readonly [name: string, install: () => void][] = [
  ['words', registerLateWords],
  [
    'templates',
    () => {
      const late = Object.entries(TemplateIndex).filter(([path]) => !(path in StartTemplates));
      registerTemplates(Object.fromEntries(late));
      substituteTemplates();
    },
  ],
  ['headers', installHeaders],
  ['floating labels', () => MaterialInput.install()],
  // Last: pages take their templates when they are made.
  ['pages', registerLegacyPages],
];
