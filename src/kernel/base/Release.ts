/** Ends what a call has started: a subscription, a MobX reaction, hot keys, a drawing. */
export type Release = () => void;
