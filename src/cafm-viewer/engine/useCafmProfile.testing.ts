/*
 * Sets the CAFM profile for test engines as a side effect of being imported, so its import goes
 * before the tests that need it.
 */
import { setTestProfile } from '~/drawing-core/testEngine.testing';
import { cafmProfile } from './cafmProfile';

setTestProfile(cafmProfile);
