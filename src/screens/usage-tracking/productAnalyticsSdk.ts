import { createInstance, Identify, Types } from '@amplitude/analytics-browser';

/** What the app asks of the product-analytics service. */
export interface ProductAnalytics {
  identify(userId: string, properties: Readonly<Record<string, string>>): void;
  track(userId: string | undefined, event: string, properties?: object): void;
}

/** The SDK sends only what the app passes to it. */
const OPTIONS: Types.BrowserOptions = {
  // By itself it would record the addresses of pages, which may hold tokens.
  autocapture: false,
  // The service could otherwise switch that on again remotely, and run its own code in the page.
  remoteConfig: { fetchRemoteConfig: false },
  customEnrichment: false,
  enableDiagnostics: false,
  // A cookie would travel with every request to the app's own host.
  identityStorage: 'localStorage',
  // Console lines go to the error service, and the SDK would write one for every batch that it cannot send.
  logLevel: Types.LogLevel.None,
};

export async function startProductAnalytics(key: string): Promise<ProductAnalytics> {
  const sdk = createInstance();
  await sdk.init(key, OPTIONS).promise;
  // Each call names its user: the SDK reads its own user id a moment later, when somebody else may have logged in.
  return {
    identify(userId, properties) {
      const identity = new Identify();
      for (const [name, value] of Object.entries(properties)) identity.set(name, value);
      sdk.identify(identity, { user_id: userId });
    },
    track: (userId, event, properties) => void sdk.track(event, properties, { user_id: userId }),
  };
}
