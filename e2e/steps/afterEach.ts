import { afterEach } from 'vitest';
import { endTest } from './journey.ts';

afterEach(({ task }) => endTest(task));
