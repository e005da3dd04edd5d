export const NUMBER_MINUTES_IN_HOUR = 60;
