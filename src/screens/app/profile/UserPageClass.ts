import { Broadcast } from '~/kernel/base/Broadcast';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { AppConfig } from '~/kernel/config/AppConfig';
import { UseConfig } from '~/kernel/config/UseConfig';
import { notify } from '~/kernel/ports/notify';
import { PasswordCheck } from '~/kernel/text/PasswordCheck';
import { latestOnly } from '~/kernel/values/latestOnly';
import { isRequestFailure } from '~/server/rest/failures/isRequestFailure';
import { showFailure } from '~/server/rest/failures/showFailure';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { CurrentUser } from '~/server/session/CurrentUser';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { UserUtils } from '~/entities/user/UserUtils';
import { Calverin } from '~/page-framework/app/Calverin';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { makeSavingCover } from '~/page-framework/pages/makeSavingCover';
import { SimpleUploadButton } from '~/page-framework/widgets/SimpleUploadButton';
import { PhoneNumber } from '~/components/older-pages/PhoneNumber';
import { Notify } from '~/components/notices/Notify';
import { loadScreen } from '~/components/root/loadScreen';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { saveMyUser } from '../saveMyUser';

const ID = 'user';
const WEIGHT = 9;

const EMPTY = {
  name: '',
  organization: '',
  phone: '',
  email: '',
  password: '',
  confirmPassword: '',
  avatar: '',
  thumbnail: '',
};

type Field = 'name' | 'organization' | 'phone' | 'email' | 'password' | 'confirmPassword';

async function getController() {
  await awaitStartContexts();
  return DomainContextProvider.controllerByType(ObjectType.USER);
}

async function readOrganizationName(id: string | undefined): Promise<string | undefined> {
  if (!id) return undefined;
  await awaitStartContexts();
  return (await DomainContextProvider.queryByType(ObjectType.ORGANIZATION).getById(id))?.name;
}

/** The profile of the logged-in user. Each field is saved when the user leaves it. */
export class UserPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(ID);
  private readonly cover = makeSavingCover();
  private readonly scope = { ...EMPTY, showPassword: true };
  private readonly fills = latestOnly();
  /** The fields that differ from the stored record because the user has changed them. `fill` leaves them alone. */
  private readonly edited = new Set<Field>();
  private watcher?: ScopeWatcher;
  private runningRequests = 0;
  private isUploading = false;
  /** Dropped at a logout: the picture of a former user changes nothing for the next one. */
  private readonly uploads = latestOnly();

  /** Drawn anew at each visit: an authenticator's key must not stay on the page. */
  private readonly secondFactor = whileShown((): Release[] => {
    const place = this.content?.find('[class~="2fa-component"]')[0];
    if (!place || !AppConfig.features.twoFactorAuthentication) return [];
    return [
      loadScreen(
        () => import('./drawSecondFactor'),
        ({ drawSecondFactor }) => drawSecondFactor(place),
      ),
    ];
  });

  constructor() {
    super({ id: ID, weight: WEIGHT });
    UseConfig.on(() => this.showPasswordFields());
    Broadcast.on(UserEntriesEvents.onUserUpdated, (user) => {
      if (user?.id && CurrentUser.itsMe(user.id)) void this.fill();
    });
    Broadcast.on(CalverinEvents.onLogout, () => this.forgetUser());
  }

  override prepareDomContent(content: Elements): void {
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    this.header.prepareContent(content, { title: 'user.title', onBackClick: () => Calverin.processBackClick(ID) });
    this.showPasswordFields();

    const fieldOf = ({ target }: JQuery.TriggeredEvent) => (target as HTMLElement).dataset.field as Field;
    content.on('input', '.default-field', (event) => void this.edited.add(fieldOf(event)));
    content.on('focusout', '.default-field', (event) => this.onLeft(fieldOf(event)));
    content.on('keydown', '.default-field', ({ key, target }) => {
      if (key === 'Enter') (target as HTMLElement).blur();
    });
    PhoneNumber(content.find('.tq-phone'));
    SimpleUploadButton(content.find('.tq-avatar-box, .upload-new-avatar'), {
      onDone: (file) => this.uploadAvatar(file),
    });
    onTap(content, 'remove-avatar', () => void this.removeAvatar());
  }

  override onShow(): void {
    this.edited.clear();
    this.clearPasswordFields();
    this.content?.find('.organization-field').prop('readonly', Calverin.isCorporate());
    void this.fill();
    this.secondFactor.onShow();
  }

  /** The browser's Back button does not blur the field, so its text would not be saved. */
  override onBeforeHide(): void {
    this.content?.find(':focus').trigger('blur');
  }

  override onHide(): void {
    // A slow request goes on, but must not cover the next page.
    this.cover.disable();
    this.secondFactor.onHide();
    this.clearPasswordFields();
  }

  clearPasswordFields(): void {
    this.scope.password = this.scope.confirmPassword = '';
  }

  private showPasswordFields(): void {
    // With single sign-on, the password belongs to another system.
    this.scope.showPassword = !AppConfig.features.keyCloak;
  }

  private forgetUser(): void {
    this.fills.drop();
    this.uploads.drop();
    this.showUploading(false);
    this.cover.disable();
    this.edited.clear();
    Object.assign(this.scope, EMPTY);
  }

  private async fill(): Promise<void> {
    const user = CurrentUser.getCurrentUser();
    if (!user) return;
    const isNewest = this.fills.next();
    this.show('name', user.name);
    this.show('phone', user.phone);
    this.show('email', user.email);
    this.show('organization', user.organization);
    UserUtils.getAvatarPath(user, (path) => {
      if (isNewest()) this.scope.avatar = this.scope.thumbnail = path;
    });
    try {
      const name = await readOrganizationName(user.organizationId);
      // The user's own record may still have the former name.
      if (name && isNewest()) this.show('organization', name);
    } catch (failure) {
      showLostConnection("the user's organisation could not be read", failure);
    }
  }

  private show(field: Field, value: unknown): void {
    if (!this.edited.has(field)) this.scope[field] = typeof value === 'string' ? value : '';
  }

  private onLeft(field: Field): void {
    if (field === 'password' || field === 'confirmPassword') return this.savePassword();
    if (field === 'name' || field === 'phone') {
      // A browser fills in several fields at once, of which the user leaves only one.
      for (const each of ['name', 'phone'] as const) void this.saveField(each);
      return;
    }
    // The company is not the user's to change.
    this.edited.delete(field);
    void this.fill();
  }

  private async saveField(field: 'name' | 'phone'): Promise<void> {
    const user = CurrentUser.getCurrentUser();
    const value = this.scope[field];
    if (!user || !this.edited.has(field)) return;
    if (!value.trim()) return notify('error', 'user.requireField', { about: field });
    Notify.close(field);
    // While a save runs, the stored value says nothing: the user may be setting the old one back.
    if (this.runningRequests || value !== (user[field] ?? '')) {
      await this.save(field, async () => {
        await saveMyUser({ [field]: value });
        // Another user may have logged in meanwhile.
        if (CurrentUser.itsMe(user.id)) CurrentUser.updateUserFields({ [field]: value });
      });
    }
    // The user may have gone on typing while the request ran.
    if (this.scope[field] === value) this.edited.delete(field);
    void this.fill();
  }

  private savePassword(): void {
    const { password, confirmPassword } = this.scope;
    const id = CurrentUser.getUserId();
    if (!id || !password || !confirmPassword) return;
    const refuse = (variant: 'error', key: string) => notify(variant, key, { about: 'password' });
    if (password !== confirmPassword) return refuse('error', 'login.passwordsNotMatch');
    Notify.close('password');
    if (!PasswordCheck.check(password, refuse)) return;
    // Before the answer, or leaving the field again would send it twice.
    this.clearPasswordFields();
    void this.save('password', async () => (await getController()).changePassword({ id, password }));
  }

  private async save(field: Field, change: () => Promise<unknown>): Promise<void> {
    const token = CurrentUser.getToken();
    const id = CurrentUser.getUserId();
    const isSaved = await this.request(change, 'user.error.updateUser', field);
    // Only a change of the account itself, such as a new password, brings a new token.
    if (isSaved && token && CurrentUser.itsMe(id) && CurrentUser.getToken() !== token)
      notify('info', 'login.dataSuccessfullyChanged');
  }

  private async uploadAvatar(file: File): Promise<void> {
    if (this.isUploading) return;
    const isStillMine = this.uploads.next();
    this.showUploading(true);
    this.scope.thumbnail = '';
    try {
      const user = await (await getController()).uploadMyAvatar(file);
      if (isStillMine()) Broadcast.trig(UserEntriesEvents.onUserUpdated, user);
    } catch (failure) {
      if (isStillMine()) showFailure(failure, 'user.error.updateAvatar');
    }
    if (!isStillMine()) return;
    this.showUploading(false);
    void this.fill();
  }

  private showUploading(isUploading: boolean): void {
    this.isUploading = isUploading;
    this.content?.find('.tq-avatar-box').toggleClass('progress', isUploading);
  }

  private async removeAvatar(): Promise<void> {
    const id = CurrentUser.getUserId();
    if (!id) return;
    await this.request(async () => {
      await (await getController()).removeMyAvatar();
      Broadcast.trig(UserEntriesEvents.onUserUpdated, { id, avatar: '' });
    }, 'user.error.removeAvatar');
  }

  /** Covers a slow request, and shows its failure. Returns whether it has succeeded. */
  private async request(send: () => Promise<unknown>, defaultMessage: string, about?: Field): Promise<boolean> {
    const isSameUser = sameUser();
    if (!this.runningRequests++) this.cover.enable();
    try {
      await send();
      return true;
    } catch (failure) {
      const message = (isRequestFailure(failure) && failure.message) || defaultMessage;
      if (isSameUser()) showFailure(failure, message, { about });
      return false;
    } finally {
      if (!--this.runningRequests) this.cover.disable();
    }
  }
}
