import type { Engine } from '~/drawing-core/engine/Engine';
import { ImageLoader } from '~/kernel/images/ImageLoader';

declare module '~/drawing-core/engine/Engine' {
  interface EngineComponents {
    pictures?: MarkPictures;
  }
}

/** The pictures of the marks. Pins with the same picture share one. */
export class MarkPictures extends ImageLoader {
  constructor({ profile }: Engine) {
    super({ name: 'marks', cacheModule: profile.sheets?.cache });
  }

  stop(): void {
    this.abort();
  }
}
