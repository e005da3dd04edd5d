import { Topic, type TopicParts } from './Topic.ts';

const files = import.meta.glob<Record<string, unknown>>(['./topics/**/*.ts', '!**/*.test.ts'], { eager: true });

export const allTopics: TopicParts[] = Object.values(files)
  .flatMap((exports) => Object.values(exports))
  .filter((value) => value instanceof Topic)
  .map(({ parts }) => parts);
