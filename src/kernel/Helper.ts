import { createClass, extendClass, extendObject, inherit } from './base/classBuilding';
import { DeviceOs } from './base/DeviceOs';
import { platform } from './base/platform';
import { MongoId } from './ids/MongoId';
import { StartHooks } from './start/StartHooks';
import { escapeHtml } from './text/escapeHtml';
import { replaceInText } from './text/replaceInText';
import { ArrayUtils } from './values/ArrayUtils';
import { clearObject } from './values/objects/clearObject';
import { clone } from './values/objects/clone';
import { guid } from './values/guid';
import { isEmpty } from './values/objects/isEmpty';
import { treeObjectToList } from './values/objects/treeObjectToList';

const { onDomReady, onStart, onStartEnd } = new StartHooks();
const sampleStyle = document.createElement('div').style;

/** The toolbox of the older code: where the app runs, the phases of its start, and small helpers. */
export const Helper = {
  get isNative(): boolean {
    return platform.isNative;
  },
  isMobile: platform.isMobile,
  isIE: platform.isIE,
  isIOS: DeviceOs.os() === DeviceOs.TYPE_IOS,
  support: {
    touch: 'ontouchend' in document,
    animation: ['transition', 'WebkitTransition', 'MozTransition', 'msTransition', 'OTransition'].some(
      (name) => name in sampleStyle,
    ),
  },
  browserPrefix: 'MozTransition' in sampleStyle && !('WebkitTransition' in sampleStyle) ? '-moz-' : '-webkit-',

  onDomReady,
  onStart,
  onStartEnd,

  createClass,
  inherit,
  extendClass,
  extendObject,
  mixinClass: extendObject,

  clone,
  isEmpty,
  clearObject,
  guid,
  mongoId: () => MongoId.create(),
  treeObjectToList,
  replaceInText,
  getEscapedText: escapeHtml,
  getEscapedRegexText: (text: string, pattern: RegExp | string, replacement: string) =>
    escapeHtml(text.replace(new RegExp(pattern, 'g'), () => replacement)),
  isArray: ArrayUtils.isArray,
  arrayWalk<T>(list: ArrayLike<T>, visit: (element: T, index: number) => void): void {
    Array.from(list).forEach((element, index) => visit(element, index));
  },
  push: ArrayUtils.push,
  getArgs: <T>(args: ArrayLike<T>): T[] => Array.from(args),
  proxy: <Args extends unknown[], Result>(context: unknown, fn: (...args: Args) => Result) =>
    fn.bind(context) as typeof fn,
};
