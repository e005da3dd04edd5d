import { dom, type Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { Templater } from '~/page-framework/dom/Templater';
import { SubnetBranding } from '~/page-framework/organisation/SubnetBranding';
import { Overflow } from '~/page-framework/pages/Overflow';

/** Covers the screen while a plan loads. Its button leaves the plan. */
export class LoadIndicator {
  private readonly cover = new Overflow(dom(document.body), { className: 'tq-plan-load-overflow', animate: false });
  private pane?: Elements;

  /** Draws the panel, in the current language. */
  draw(onBack: () => void): void {
    this.pane?.remove();
    this.pane = dom.parse(Templater.translate(Templater.get('editor/indicator')!)).first();
    this.cover.getPlace().append(this.pane);
    onTap(this.pane, 'btn-back', onBack);
  }

  isShown = (): boolean => this.cover.isEnabled();

  show(): void {
    this.report('', 0);
    if (!this.isShown()) this.cover.enable();
    SubnetBranding.setLogo(this.pane?.find('.subnet-logo')[0]);
  }

  hide(): void {
    this.cover.disable();
  }

  /** At both ends of the way the caption says enough without a number. */
  report(caption: string, percent: number): void {
    const hasNumber = percent !== 0 && percent !== 100;
    this.pane?.find('.tq-indicator-progress').css('width', `${percent}%`);
    this.pane?.find('.tq-indicator-caption').text(hasNumber ? `${caption} ${percent}%` : caption);
  }
}
