import { type ButtonOptions, ButtonPaneClass } from './ButtonPaneClass';

export interface IconButtonScope {
  icon: string;
  iconClass: string;
  /** A translation key or plain text. */
  text: string;
}

/** A button whose icon and text may change. */
export class IconButtonPaneClass extends ButtonPaneClass<IconButtonScope> {
  override defineScope(): IconButtonScope {
    return { icon: '', iconClass: '', text: '' };
  }

  override init(options: ButtonOptions<IconButtonScope> = {}): void {
    super.init(options);
    this.setInScope(options.scopeDefaults ?? {});
  }

  setIcon(icon: string): void {
    this.scope.icon = icon;
  }

  setText(key: string): void {
    this.scope.text = key;
  }
}
