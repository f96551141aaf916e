import type { Article } from './data/articles.ts';

/** The catalogue, and since when each change holds: who has an older one asks for the difference. */
export class ArticleMaster {
  private readonly articles: Map<number, Article>;
  private readonly changes = new Map<number, number>();

  constructor(articles: readonly Article[]) {
    this.articles = new Map(articles.map((article) => [article.id, article]));
  }

  get list(): Article[] {
    return [...this.articles.values()];
  }

  get(id: number | undefined): Article | undefined {
    return id === undefined ? undefined : this.articles.get(id);
  }

  /** Puts an article into the catalogue, or a changed one in its place. */
  save(article: Article): void {
    this.articles.set(article.id, article);
    this.changes.set(article.id, Date.now());
  }

  delete(id: number): void {
    if (this.articles.delete(id)) this.changes.set(id, Date.now());
  }

  /** All that changed at this time or later. */
  since(tstamp: number): { changed: Article[]; deleted: number[] } {
    const ids = [...this.changes].filter(([, at]) => at >= tstamp).map(([id]) => id);
    return {
      changed: ids.flatMap((id) => this.get(id) ?? []),
      deleted: ids.filter((id) => !this.articles.has(id)),
    };
  }
}
