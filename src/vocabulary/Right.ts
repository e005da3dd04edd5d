import type { PolicyType } from './PolicyType';

type Dotted<Policy extends string> = Policy extends `${infer Head}:${infer Tail}` ? `${Head}.${Dotted<Tail>}` : Policy;

/** What an access check asks for: a known policy ("task:create"), or the same name with dots ("task.create"). */
export type Right = PolicyType | Dotted<PolicyType>;
