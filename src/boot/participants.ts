import { TimersHolder } from '~/kernel/collections/TimersHolder';
import { closeKeyboardOnPageHide } from '~/kernel/device/closeKeyboardOnPageHide';
import { DeviceBridge } from '~/kernel/device/DeviceBridge';
import { FileApi } from '~/kernel/device/files/FileApi';
import { openLinksOutside } from '~/kernel/device/outside/openLinksOutside';
import { Helper } from '~/kernel/Helper';
import { UseConfig } from '~/kernel/config/UseConfig';
import { ErrorReporterModule } from '~/kernel/reporting/ErrorReporterModule';
import { app } from '~/kernel/start/app';
import { NewVersion } from '~/kernel/start/NewVersion';
import { LangSub } from '~/i18n/LangSub';
import { LanguageSwitcher } from '~/i18n/LanguageSwitcher';
import { registerVocabularies } from '~/i18n/registerVocabularies';
import { registerWords } from '~/i18n/registerWords';
import { translate } from '~/i18n/translate';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OpenSession } from '~/server/session/OpenSession';
import { PresencePing } from '~/server/session/PresencePing';
import { SessionGuard } from '~/server/session/SessionGuard';
import { PermissionCollection } from '~/access/PermissionCollection';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { StoreModeController } from '~/offline-store/store/modes/StoreModeController';
import { followUser } from '~/offline-store/stream/followUser';
import { ServerApiRevision } from '~/offline-store/stream/ServerApiRevision';
import { Stream } from '~/offline-store/stream/Stream';
import { StreamWatcher } from '~/offline-store/stream/StreamWatcher';
import { startDataMigration } from '~/offline-store/purge/startDataMigration';
import { bearTranslation } from '~/components/root/bearTranslation';
import { Calverin } from '~/page-framework/app/Calverin';
import { LoadingOverlay } from '~/page-framework/core/LoadingOverlay';
import { composePastedText } from '~/page-framework/dom/composePastedText';
import { dropStrayPresses } from '~/page-framework/dom/dropStrayPresses';
import { FixClicks } from '~/page-framework/dom/FixClicks';
import { KeyboardPopupHelper } from '~/page-framework/dom/KeyboardPopupHelper';
import { kvclick } from '~/page-framework/dom/kvclick';
import { refuseStrayFiles } from '~/page-framework/dom/refuseStrayFiles';
import { registerTemplates } from '~/page-framework/dom/registerTemplates';
import { substituteTemplates } from '~/page-framework/dom/substituteTemplates';
import { tellOfCutText } from '~/page-framework/dom/tellOfCutText';
import { Subnet } from '~/page-framework/organisation/Subnet';
import { BackClick } from '~/page-framework/pages/BackClick';
import { startDemoMode } from './startDemoMode';
import { CheckAuth } from '~/page-framework/pages/CheckAuth';
import { Navigation } from '~/page-framework/pages/Navigation';
import { openByUrl } from '~/page-framework/pages/openByUrl';
import { PageCatcher } from '~/page-framework/pages/PageCatcher';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { Popups } from '~/page-framework/pages/Popups';
import { redrawOnSubstitute } from '~/page-framework/pages/redrawOnSubstitute';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { AddressQuery } from '~/screens/login/AddressQuery';
import { LoginPageClass } from '~/screens/login/LoginPageClass';
import { completeCurrentUser } from '~/screens/login/refreshCurrentUser';
import { SuccessLoginPageClass } from '~/screens/login/SuccessLoginPageClass';
import { StartTemplates } from '~/templates/StartTemplates';
import { awaitAnalytics } from './usage-tracking/awaitAnalytics';
import { LatePages } from './pages/LatePages';
import { reloadStyles } from './reloadStyles';

const startErrorReporter = () => void ErrorReporterModule.init();

/** The steps of the start, in order: each may use what those above it have set up, and its hooks run after theirs. */
export const participants: readonly [name: string, install: () => void][] = [
  // What older code looks up by name.
  ['components', () => (app('timers-holder', () => new TimersHolder()), app('page-auth', CheckAuth))],
  ['translated pages', () => bearTranslation()],
  // Before anything shows a text.
  ['words', () => (registerWords(), translate._start())],
  ['new version', () => NewVersion.install()],
  // Before the pages, which read their templates when they are created.
  ['templates', () => (registerTemplates(StartTemplates), UseConfig.on(() => substituteTemplates()))],
  ['styles', reloadStyles],
  ['taps', () => (dropStrayPresses(), kvclick.install(), FixClicks.install())],
  // The configuration decides where the user is stored, which servers are asked and which words are used.
  ['configuration', () => UseConfig.install()],
  // Subscribes early, so that an organisation's words are applied before any listener redraws.
  ['vocabularies', () => (registerVocabularies(), LangSub.install())],
  ['language', () => LanguageSwitcher.install(() => CurrentUser.getCurrentLanguage())],
  ['loading cover', () => LoadingOverlay.install()],
  ['user', () => (CurrentUser.install(), OpenSession.install())],
  ['drafts', () => DraftStorage.install()],
  ['demo mode', startDemoMode],
  // Before anything reports a login, a logout or a duration.
  ['analytics', awaitAnalytics],
  // Subscribes early, so that a change of rights is applied before any screen checks them again.
  ['rights', () => PermissionCollection.install()],
  ['device', () => DeviceBridge.install()],
  [
    'keyboard',
    () =>
      Helper.onStart(() => {
        closeKeyboardOnPageHide();
        if (Helper.isNative || Helper.isMobile) KeyboardPopupHelper.install();
      }),
  ],
  ['pasted texts', () => (tellOfCutText(), composePastedText())],
  ['dropped files', refuseStrayFiles],
  ['links', () => Helper.onStart(openLinksOutside)],
  ['files', () => FileApi.install()],
  // Waits for the files on a phone: applying a configuration opens another root folder.
  ['organisation', () => Subnet.install()],
  ['session guard', () => SessionGuard.install()],
  // Before anything that asks whether it may send.
  ['stream', () => (Stream.install(), StreamWatcher.install(), followUser())],
  ['store mode', () => StoreModeController.install()],
  [
    'presence',
    () => (ServerApiRevision.install(), PresencePing.install((answer) => ServerApiRevision.readAnswer(answer))),
  ],
  // An organisation that is entered later brings the address of its error service then.
  ['error reporter', () => (Helper.onStartEnd(startErrorReporter), UseConfig.bindDone(startErrorReporter))],
  // Takes the tokens of single sign-on out of the address before it is followed.
  [
    'login',
    () => (
      AddressQuery.install(),
      completeCurrentUser(),
      [new LoginPageClass(), new SuccessLoginPageClass()].forEach((page) => PageInstanceStorage.savePage(page))
    ),
  ],
  ['upgrade', () => DeviceBridge.onReady(startDataMigration)],
  // The address is followed a moment after the app has chosen its first page.
  ['address', () => (Route.install(), RouteCommander.install())],
  ['pages', () => [Navigation, Popups, PageCatcher, BackClick, openByUrl].forEach((part) => part.install())],
  // Delays the start if the user is logged in.
  ['late pages', () => LatePages.install()],
  ['substituted pages', () => redrawOnSubstitute()],
  // Raises `onLogin`, so everything that subscribes to it must be installed above.
  ['application', () => Calverin.install()],
  // Last, so that all listeners of `online` are subscribed by now.
  ['connection', () => OnlineCheck.install()],
];
