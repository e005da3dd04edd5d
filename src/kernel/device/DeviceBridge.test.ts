import { afterEach, expect, test } from 'vitest';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import type { PhoneBridge, PhoneEvent } from '../bridge/PhoneBridge';
import { EventBus } from '../base/EventBus';
import { AwaitDeviceStart } from './AwaitDeviceStart';
import { DeviceBridgeClass } from './DeviceBridge';

afterEach(() => void (globalThis.phoneBridge = undefined));

/** A `DeviceBridge` whose two conditions, the phone and the document, the test makes ready separately. */
function makeDevice(isPhone: boolean) {
  const phoneEvents = new EventTarget();
  const on = (event: PhoneEvent, listener: (event: Event) => void) => phoneEvents.addEventListener(event, listener);
  globalThis.phoneBridge = isPhone ? ({ on, device: { model: 'X' } } as unknown as PhoneBridge) : undefined;
  const bus = new EventBus('device');
  const trace: string[] = [];
  let markDom = () => {};
  const device = new DeviceBridgeClass(
    bus,
    (hook) => (markDom = hook),
    () => () => trace.push(`released, ready: ${device.isReady()}`),
  );
  device.install();
  device.onReady(() => !trace.push('first'));
  device.onReady(() => trace.push('second'));
  const raise = (event: PhoneEvent) => phoneEvents.dispatchEvent(new Event(event));
  return { device, bus, trace, raise, markDom: () => markDom() };
}

test.each([
  ['the phone first', ['phone', 'dom']],
  ['the document first', ['dom', 'phone']],
])('a phone is ready once both halves are: %s', async (_, order) => {
  const { device, bus, trace, raise, markDom } = makeDevice(true);
  const halves: Record<string, () => void> = { phone: () => raise('ready'), dom: markDom };
  const start = AwaitDeviceStart(device).then(() => trace.push('awaited'));
  halves[order[0]!]!();
  raise('pause');
  expect([trace, device.getDevice()]).toEqual([[], {}]);
  halves[order[1]!]!();
  halves[order[1]!]!();
  device.onReady(() => trace.push('late'));
  expect(trace).toEqual(['released, ready: true', 'first', 'second', 'late']);
  expect(device.getDevice()).toEqual({ model: 'X' });
  await start;

  const heard: unknown[] = [];
  device.onResume((event) => heard.push(event.type));
  bus.on(DeviceEvents.menubutton, (event) => heard.push(event.type));
  for (const event of ['pause', 'resume', 'menubutton'] as const) raise(event);
  expect(heard).toEqual(['resume', 'menubutton']);
});

test('a browser is ready with the document, and its start is awaited by nobody', async () => {
  const { device, trace, markDom } = makeDevice(false);
  await AwaitDeviceStart(device);
  expect(trace).toEqual([]);
  markDom();
  expect([trace, device.getDevice()]).toEqual([['released, ready: true', 'first', 'second'], {}]);
});
