import type { WithTranslate } from '~/i18n/withTranslate';
import type { LoginViewModel } from './LoginViewModel';

export interface PaneProps extends WithTranslate {
  model: LoginViewModel;
}
