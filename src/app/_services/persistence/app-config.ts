/**
 * Holds the file name under which the main database is opened.
 */
export const AppConfig = {
  DATABASE_NAME: 'kez.db',
} as const;
