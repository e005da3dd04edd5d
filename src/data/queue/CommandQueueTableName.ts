export const CommandQueueTableName = 'COMMAND_QUEUE_TABLE';
