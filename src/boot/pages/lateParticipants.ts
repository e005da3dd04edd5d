import { IsTaskFiltered as askTaskFilter } from '~/kernel/ports/IsTaskFiltered';
import { Helper } from '~/kernel/Helper';
import { GeolocationBridge } from '~/kernel/device/GeolocationBridge';
import { keepPressedInPlace } from '~/kernel/dom/keepPressedInPlace';
import { followDateLocale } from '~/i18n/followDateLocale';
import { registerLateWords } from '~/i18n/registerLateWords';
import { installOlderStore } from '~/offline-store/installOlderStore';
import { installUploads } from '~/offline-store/uploads/installUploads';
import { registerTemplates } from '~/page-framework/dom/registerTemplates';
import { substituteTemplates } from '~/page-framework/dom/substituteTemplates';
import { LostFocus } from '~/page-framework/pages/LostFocus';
import { DimmedButtons } from '~/page-framework/widgets/DimmedButtons';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { installFont } from '~/components/theme/installFont';
import { IsTaskFiltered } from '~/screens/tasks/filters/IsTaskFiltered';
import { StartTemplates } from '~/templates/StartTemplates';
import { TemplateIndex } from '~/templates/TemplateIndex';
import { startAnalytics } from '../usage-tracking/startAnalytics';
import { followCurrentIds } from './followCurrentIds';
import { installHeaders } from './installHeaders';
import { pageLists } from './pageLists';
import { registerLegacyPages } from './registerLegacyPages';

/**
 * Installed in this order when the code behind the login has loaded: during the start if the user is logged in,
 * otherwise during the login.
 */
export const lateParticipants: readonly [name: string, install: () => void][] = [
  ['words', () => (registerLateWords(), followDateLocale())],
  ['analytics', startAnalytics],
  ['font', installFont],
  ['task filters', () => void askTaskFilter.fill(IsTaskFiltered)],
  // Delays the start until the user's data has loaded.
  ['older store', () => (installOlderStore(), followCurrentIds())],
  ['uploads', () => (GeolocationBridge.install(), installUploads())],
  [
    'templates',
    () => {
      const late = Object.entries(TemplateIndex).filter(([path]) => !(path in StartTemplates));
      registerTemplates(Object.fromEntries(late));
      substituteTemplates();
    },
  ],
  ['headers', installHeaders],
  ['dimmed buttons', () => DimmedButtons.install()],
  ['lost focus', () => LostFocus.install()],
  ['place of a press', keepPressedInPlace],
  ['project pages', () => ProjectHelper.install()],
  [
    'services of the screens',
    () => pageLists.flatMap(({ services = [] }) => services).forEach((each) => each.install()),
  ],
  // The first notice may say that the connection is lost, and nothing could be loaded for it then. The start comes
  // first: the components of the notices are large.
  ['notices', () => Helper.onStartEnd(() => void import('~/components/notices/NotifyPresenter').catch(() => {}))],
  // Last: a page reads its template when it is created.
  ['pages', registerLegacyPages],
];
