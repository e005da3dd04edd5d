import type { LocalPhone } from './LocalPhone';
import { make } from './make';
import styles from './panel.css?inline';
import { readPanelSettings, savePanelSettings } from './PanelSettings';

/** The server's push notices, each with the id that it needs. */
const NOTICES = {
  open_task: 'taskId',
  open_plan: 'planId',
  open_task_filter: 'projectId',
} as const;

const restart = () => location.reload();

/** Shows what one does to a phone and not to the app: flight mode, leaving the app, a restart, a push notice. */
export function openPanel(phone: LocalPhone): void {
  const { isIOS = false, packages = [] } = readPanelSettings();
  const command = make('select', {}, ...Object.keys(NOTICES).map((name) => make('option', {}, name)));
  const id = make('input', { placeholder: 'id' });
  const installed = make('input', { value: packages.join(' '), placeholder: 'package ids' });

  const toggle = (label: string, isOn: boolean, change: (isOn: boolean) => unknown) => {
    const box = make('input', { type: 'checkbox', checked: isOn });
    box.onchange = () => void change(box.checked);
    return make('label', {}, box, label);
  };
  const button = (label: string, onclick: () => void) => make('button', { type: 'button', onclick }, label);

  function sendNotice(): void {
    const name = command.value as keyof typeof NOTICES;
    phone.raise('resume');
    phone.push.receive({
      isActive: false,
      additionalData: { action: { command: name, data: { [NOTICES[name]]: id.value } } },
    });
  }

  document.body.append(
    make(
      'details',
      { className: 'phone-panel' },
      make('style', {}, styles),
      make('summary', { title: 'The simulated phone' }, '📱'),
      toggle('Flight mode', !phone.isOnline, (isOn) => phone.setFlightMode(isOn)),
      toggle('In the background', false, (isAway) => phone.raise(isAway ? 'pause' : 'resume')),
      toggle('Full disk', phone.faults.isDiskFull, (isFull) => (phone.faults.isDiskFull = isFull)),
      toggle('iPhone', isIOS, (isOn) => (savePanelSettings({ isIOS: isOn }), restart())),
      make('label', {}, 'Apps', installed),
      button('Install and restart', () => {
        savePanelSettings({ packages: installed.value.split(/\s+/).filter(Boolean) });
        restart();
      }),
      make('label', {}, 'Notice', command, id),
      button('Tap the notice', sendNotice),
      button('Restart', restart),
      button('Kill and restart', () => void phone.kill().then(restart)),
    ),
  );
}
