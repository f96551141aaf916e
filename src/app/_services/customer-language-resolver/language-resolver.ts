import type { KEZObject } from '../../_model/kez-object';

/** One way to find out a customer's language; also the token of the list of all ways. */
export abstract class LanguageResolver {
  /** The value of the parameter "kezmc.view.dynform-preview.language-resolver" that chooses it. */
  abstract readonly name: string;
  /** A language code, or nothing when the object does not tell. */
  abstract resolveLanguage(object: KEZObject): Promise<string | undefined>;
}
