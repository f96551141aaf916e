import { Syncable } from '../sync/syncable';

/** The texts that the back end defines or words differently from the built-in ones. */
export abstract class TranslationsService extends Syncable {}
