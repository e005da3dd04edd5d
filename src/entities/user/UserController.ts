import type { ContextParts } from '~/data/core/ContextDescription';
import type { Changes, Update } from '~/data/core/CRUDRepository';
import type { Query } from '~/data/core/specification/Query';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { UserRecord } from '~/server/session/CurrentUser';
import { type Credentials, LoginApiService } from './LoginApiService';
import { ProfileApiService } from './ProfileApiService';
import { type AuthenticatorParams, TfaApiService } from './TfaApiService';
import type { User } from './User';
import type { UserApiService } from './UserApiService';
import type { UserAuthenticatorType } from './UserAuthenticatorType';

/** Changes users and their accounts. Failures reach the caller, who shows them. */
export class UserController {
  private readonly service;
  private readonly api;
  private readonly loginApi;
  private readonly profileApi;
  private readonly tfaApi;

  constructor({ service, api, restService }: ContextParts<User, UserApiService, Query<User>>) {
    this.service = service;
    this.api = api;
    this.loginApi = new LoginApiService(restService, 'login');
    this.profileApi = new ProfileApiService(restService, 'profile');
    this.tfaApi = new TfaApiService(restService, '2fa');
  }

  createNewUser(user: Changes<User>): Promise<User> {
    return this.service.create(user);
  }

  /** To change one setting, pass `settings: onlyMembers({ ... })`. */
  updateUser(changes: Update<User>): Promise<User> {
    return this.service.update(changes);
  }

  removeUser(ids: readonly string[]): Promise<boolean> {
    return this.service.remove(ids);
  }

  inviteUser(groupId: string, email: string): Promise<unknown> {
    return this.api.invite({ groupId, email });
  }

  importUsers(file: Blob): Promise<unknown> {
    return this.api.importUsers(file);
  }

  register(registration: object): Promise<unknown> {
    return this.api.register(registration);
  }

  request(registration: object): Promise<unknown> {
    return this.api.request(registration);
  }

  changePassword({ id, password }: { id: string; password: string }): Promise<void> {
    return this.api.changePassword(id, password);
  }

  logout(): Promise<unknown> {
    return this.api.logout();
  }

  login(credentials: Credentials): Promise<UserRecord> {
    return this.loginApi.login(credentials);
  }

  loginTfa(data: object): Promise<UserRecord> {
    return this.loginApi.loginTfa(data);
  }

  forgot(data: { email: string }): Promise<unknown> {
    return this.loginApi.forgot(data);
  }

  reset(data: { password: string; resetToken: string }): Promise<unknown> {
    return this.loginApi.reset(data);
  }

  uploadMyAvatar(file: Blob): Promise<PlainItem> {
    return this.profileApi.uploadMyAvatar(file);
  }

  removeMyAvatar(): Promise<void> {
    return this.profileApi.removeMyAvatar();
  }

  getAuthenticatorParams(type: UserAuthenticatorType): Promise<AuthenticatorParams> {
    return this.tfaApi.getAuthenticatorParams(type);
  }

  updateAuthenticatorParams(type: UserAuthenticatorType): Promise<{ data: AuthenticatorParams }> {
    return this.tfaApi.updateAuthenticatorParams(type);
  }

  resendCode(type: UserAuthenticatorType): Promise<unknown> {
    return this.tfaApi.resendCode(type);
  }

  validationCode(type: UserAuthenticatorType, code: string): Promise<void> {
    return this.tfaApi.validationCode(type, code);
  }
}
