const TYPE_NOT_DEFINED = 'not-defined';
const TYPE_IOS = 'ios';
const TYPE_ANDROID = 'android';
const TYPE_WINDOWS = 'windows';
const TYPE_BB = 'blackberry';
const TYPE_WP = 'wp';
const TYPE_LINUX = 'linux';

/** The first match wins: the user agent of a phone also names the system that it is based on. */
const SYSTEMS: readonly [RegExp, string][] = [
  [/android/, TYPE_ANDROID],
  [/iphone|ipad|ipod/, TYPE_IOS],
  [/windows phone/, TYPE_WP],
  [/mac os|mac_powerpc|macintosh/, TYPE_IOS],
  [/windows nt/, TYPE_WINDOWS],
  [/bb10|blackberry|rim tablet/, TYPE_BB],
  [/linux/, TYPE_LINUX],
];

const after = (text: string, mark: string) =>
  text.includes(mark) ? text.slice(text.indexOf(mark) + mark.length) : undefined;

const VERSIONS: Readonly<Record<string, (agent: string) => string | undefined>> = {
  [TYPE_ANDROID]: (agent) => /android\s([\d.]*)/.exec(agent)?.[1],
  [TYPE_WP]: (agent) => /windows phone\s([\d.]*)/.exec(agent)?.[1],
  [TYPE_WINDOWS]: (agent) => /windows nt\s([\d.]*)/.exec(agent)?.[1],
  [TYPE_IOS]: (agent) => {
    const piece = agent.split(';').find((each) => each.includes('mac os '));
    return (piece === undefined ? after(agent, 'os ')?.slice(0, 3) : after(piece, 'mac os '))?.replace('_', '.');
  },
  [TYPE_BB]: (agent) => {
    if (agent.includes('blackberry')) return (after(agent, 'version/') ?? after(agent, '/'))?.slice(0, 3);
    if (agent.includes('rim tablet')) return after(agent, 'version/')?.slice(0, 3);
    return '10';
  },
};

/** Detects the operating system and its version from a user agent string. */
export function detectSystem(userAgent: string): { os: string; version: string } {
  const agent = userAgent.toLowerCase();
  const os = SYSTEMS.find(([pattern]) => pattern.test(agent))?.[1] ?? TYPE_NOT_DEFINED;
  return { os, version: VERSIONS[os]?.(agent) ?? '' };
}

const detected = detectSystem(navigator.userAgent);

/** The operating system that the app runs on. A desktop Mac counts as "ios". */
export const DeviceOs = {
  TYPE_NOT_DEFINED,
  TYPE_IOS,
  TYPE_ANDROID,
  TYPE_WINDOWS,
  TYPE_BB,
  TYPE_WP,
  TYPE_LINUX,
  os: () => detected.os,
  version: () => detected.version,
  device: () => '',
};
