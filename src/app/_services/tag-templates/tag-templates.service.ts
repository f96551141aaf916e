/** Keeps the tag templates that come with the jobs; their elements say all that the app needs. */
export abstract class TagTemplatesService {
  abstract updateTagTemplates(tagTemplatesDto: unknown): Promise<void>;
}
