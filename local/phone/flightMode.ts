/** A cookie outlasts a restart and goes along with every request, so the server can cut the phone off. */
const COOKIE = /(?:^|;\s*)phone=([\w-]+)(\.flight)?/;

const read = () => COOKIE.exec(document.cookie) ?? [];

export const flightMode = {
  /** The cookie has to go along even where the app leaves cookies out. */
  install(): void {
    const send = globalThis.fetch;
    globalThis.fetch = (input, init) => send(input, { ...init, credentials: 'same-origin' });
  },

  isOn: (): boolean => Boolean(read()[2]),

  async set(isOn: boolean): Promise<void> {
    const [, id = crypto.randomUUID()] = read();
    document.cookie = `phone=${id}${isOn ? '.flight' : ''}; path=/`;
    // The server ends what is still open when it hears from a phone in flight mode.
    if (isOn) await fetch('flight-mode').catch(() => {});
  },
};
