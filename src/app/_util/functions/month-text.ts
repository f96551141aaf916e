interface Languages {
  currentLang(): string | null;
  getFallbackLang(): string | null;
}

/** The language of the app's texts, for what the browser formats. */
export function languageOf(languages: Languages): string | undefined {
  return languages.currentLang() ?? languages.getFallbackLang() ?? undefined;
}

/** "December 2024" */
export function monthText(date: Date, languages: Languages): string {
  return date.toLocaleDateString(languageOf(languages), { month: 'long', year: 'numeric' });
}
