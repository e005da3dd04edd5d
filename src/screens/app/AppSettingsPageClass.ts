import { Broadcast } from '~/kernel/base/Broadcast';
import { LOG_LEVEL_PROD, LoggerLevel } from '~/kernel/base/LoggerLevel';
import { AppConfig } from '~/kernel/config/AppConfig';
import { UseConfig } from '~/kernel/config/UseConfig';
import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { Helper } from '~/kernel/Helper';
import { hasUnsentUploads } from '~/kernel/ports/hasUnsentUploads';
import { isUploadingPlans } from '~/kernel/ports/isUploadingPlans';
import { notify } from '~/kernel/ports/notify';
import { LanguageSwitcher } from '~/i18n/LanguageSwitcher';
import { showFailure } from '~/server/rest/failures/showFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { tellOfLogout } from '~/server/session/tellOfLogout';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { PurgeCache } from '~/offline-store/purge/PurgeCache';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { ServerApiRevision } from '~/offline-store/stream/ServerApiRevision';
import { Calverin } from '~/page-framework/app/Calverin';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { makeSavingCover } from '~/page-framework/pages/makeSavingCover';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { SimpleUploadButton } from '~/page-framework/widgets/SimpleUploadButton';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { findHiddenBlocks } from './findHiddenBlocks';
import { settingRows } from './settingRows';

const ID = 'app-settings';
const WEIGHT = 8;

/** The settings that a link in a mail may switch off. Anybody can write such a link, so no others are allowed. */
const ROWS_OF_LINKS = new Map([
  ['pushNotify', 'enable-push'],
  ['emailNotify', 'enable-email'],
  ['geolocation', 'enable-geolocation'],
]);

async function getUserController() {
  await awaitStartContexts();
  return DomainContextProvider.controllerByType(ObjectType.USER);
}

function askOnline(question: string, act: () => unknown): void {
  if (OnlineCheck.isOnline()) ConfirmPlugin.confirm(question, act);
}

/**
 * The user's settings, each saved as soon as it is changed. An app that is too old for the server shows only this page.
 */
export class AppSettingsPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(ID);
  private readonly cover = makeSavingCover();
  /** Changes are chained: each builds on the previous one, and a quick user does not wait for its response. */
  private lastChange: Promise<unknown> = Promise.resolve();
  private isImporting = false;

  constructor() {
    super({ id: ID, weight: WEIGHT });
    UseConfig.on(() => this.showConfiguration());
    Broadcast.on(OnlineCheckEvents.changed, () => this.showDatabaseButtons());
    Broadcast.on(UserEntriesEvents.onUserUpdated, (user) => {
      if (!this.shown || this.cover.isEnabled() || !CurrentUser.itsMe(user?.id)) return;
      if (!this.sliding) this.speakLanguage();
      this.showSettings();
    });
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: 'app-settings.title', onBackClick: () => this.leave() });
    content.on('change', '[data-type]', ({ currentTarget, target }) => {
      void this.change((currentTarget as HTMLElement).dataset.type!, (target as HTMLInputElement).checked);
    });
    onTap(content, 'purge-cache-item', () =>
      askOnline('{{app-settings.reloadData}}', () => PurgeCache.dropCollections()),
    );
    onTap(content, 'send-data-item', () =>
      askOnline('{{app-settings.sendData}}', () => Broadcast.trig(SyncServiceEvents.sendCommands)),
    );
    onTap(content, 'do-logout', () => {
      const holdsData = AppConfig.features.offline && Helper.isNative;
      let question = holdsData ? '{{app-settings.logoutConfirmDropCache}}' : '{{app-settings.logoutConfirm}}';
      // Sending begins some seconds after the connection has returned, and nothing else on the page tells of it. A
      // browser's files outlive the logout, but wait until the same user logs in again.
      const hasUnsent = Calverin.hasUnsentWork() || hasUnsentUploads() || isUploadingPlans();
      if (hasUnsent) question = '{{app-settings.logoutConfirmUnsent}}';
      // Nobody should wait for these to be sent. Notices that stay until they are closed are kept as drafts, too.
      else if (DraftStorage.hasAny(CurrentUser.getUserId())) question = '{{app-settings.logoutConfirmDrafts}}';
      ConfirmPlugin.confirm(question, () => void this.logOut());
    });
    SimpleUploadButton(content.find('.import-users-block'), {
      acceptTypes: '',
      onDone: (file) => this.importUsers(file),
    });
    this.showConfiguration();
  }

  override onShow(): void {
    this.showSettings();
  }

  override onHide(): void {
    this.cover.disable();
  }

  override onSwitchEnd(isIn: boolean): void {
    if (!isIn || this.speakLanguage()) return;
    this.followLink();
    if (!ServerApiRevision.isCorrect()) ConfirmPlugin.alert('{{need-update}}');
  }

  /**
   * The user may have chosen another language on another device. Only this page applies it: all pages are drawn anew,
   * and others would lose what is typed there. Returns true if that has happened.
   */
  private speakLanguage(): boolean {
    const { content } = this;
    const language = CurrentUser.getCurrentLanguage();
    if (language) LanguageSwitcher.setLang(language);
    return content !== this.content;
  }

  private leave(): void {
    if (ServerApiRevision.isCorrect()) Calverin.processBackClick(ID);
    else ConfirmPlugin.alert('{{need-update}}');
  }

  private followLink(): void {
    if (!RouteCommander.isExist('disable')) return;
    const type = ROWS_OF_LINKS.get(RouteCommander.getKey('disable') ?? '');
    RouteCommander.removeKey('disable');
    if (type) void this.change(type, false);
  }

  private async change(type: string, isOn: boolean): Promise<void> {
    // Listeners of the change may throw: the page must stay usable.
    const change = this.lastChange.then(() => settingRows[type]?.change(isOn)).catch(showFailure);
    this.lastChange = change;
    this.cover.enable();
    await change;
    if (change !== this.lastChange) return;
    this.cover.disable();
    this.showSettings();
  }

  private showSettings(): void {
    for (const [type, row] of Object.entries(settingRows)) {
      this.content?.find(`[data-type="${type}"] input`).prop('checked', row.isOn());
    }
  }

  private showConfiguration(): void {
    for (const name of findHiddenBlocks(AppConfig, Helper.isNative)) this.content?.find(`.${name}`).addClass('tq-hide');
    this.showDatabaseButtons();

    const { nServiceUrl, serviceUrl } = AppConfig.server;
    const server = LoggerLevel.logLevel === LOG_LEVEL_PROD ? '' : `\n${nServiceUrl || serviceUrl || ''}`;
    this.content?.find('.app-version').text(Calverin.getBuildVersionFull() + server);
  }

  private showDatabaseButtons(): void {
    const hasDatabase = Helper.isNative && Boolean(AppConfig.fileApi.enable);
    this.content
      ?.toggleClass('hide-database-buttons', !hasDatabase)
      .toggleClass('disable-database-buttons', hasDatabase && !OnlineCheck.isOnline());
  }

  /** Logs out on this device even if the request to the server fails, or is still on its way. */
  private async logOut(): Promise<void> {
    this.cover.enable();
    await tellOfLogout(async () => (await getUserController()).logout());
    Calverin.logout();
    this.cover.disable();
  }

  private async importUsers(file: File): Promise<void> {
    if (this.isImporting) return notify('error', 'app-settings.wait-upload');
    this.setImporting(true);
    try {
      await (await getUserController()).importUsers(file);
      notify('info', 'app-settings.import-done');
    } catch (failure) {
      showFailure(failure);
    }
    this.setImporting(false);
  }

  private setImporting(isImporting: boolean): void {
    this.isImporting = isImporting;
    this.content?.find('.import-users-block').toggleClass('progress', isImporting);
  }
}
