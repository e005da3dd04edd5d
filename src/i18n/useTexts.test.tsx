import { createRoot } from 'react-dom/client';
import { expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { makeScreenTexts } from './screenTexts';
import { TranslateClass } from './translate';
import { resourcesOf, Translator } from './Translator';
import { useTexts } from './useTexts';

test('a drawn screen follows the language and takes up texts that come late', async () => {
  const bus = new EventBus('drawn');
  const service = new TranslateClass('en', bus);
  service.translate('ru', {});
  const texts = makeScreenTexts(service, bus);
  const Screen = () => `${useTexts('late', texts)('late:title')} ${useTexts(undefined, texts)('common.close')}`;
  const place = document.createElement('div');
  const root = createRoot(place);
  const bodyClass = document.body.className;

  root.render(<Screen />);
  await expect.poll(() => place.textContent).toBe('title Close');
  new Translator(texts).addResources('late', resourcesOf({ title: ['Вид', 'View'] }));
  await expect.poll(() => place.textContent).toBe('View Close');
  service.setLang('ru');
  await expect.poll(() => place.textContent).toBe('Вид Закрыть');

  root.unmount();
  document.body.className = bodyClass;
});
