import { onTestFinished } from 'vitest';
import { coreComponents } from './engine/coreComponents';
import { createEngine } from './engine/createEngine';
import type { Engine } from './engine/Engine';
import type { StartOptions } from './engine/EngineConfig';
import type { EngineProfile } from './engine/EngineProfile';
import { coreParts } from './parts/coreParts';

interface TestEngineOptions extends Partial<StartOptions> {
  width?: number;
  height?: number;
  profile?: Partial<EngineProfile>;
}

let usualProfile: EngineProfile = {
  logPrefix: ':test:#',
  components: coreComponents,
  parts: coreParts,
  sheetPath: () => '/1:PROJECT/2:SHEET',
};

/** Runs the core's tests, which a test file then imports, with another kind of engine. */
export function setTestProfile(profile: Partial<EngineProfile>): void {
  usualProfile = { ...usualProfile, ...profile };
}

/** An engine of its own for one test, started in the corner of the page. */
export function startTestEngine({ width = 400, height = 300, profile, ...options }: TestEngineOptions = {}): Engine {
  const el = document.createElement('div');
  el.style.cssText = `position: fixed; inset: 0 auto auto 0; width: ${width}px; height: ${height}px`;
  document.body.append(el);
  const engine = createEngine({ ...usualProfile, ...profile });
  engine.start({ el, ...options });
  onTestFinished(() => {
    engine.stop();
    el.remove();
  });
  return engine;
}
