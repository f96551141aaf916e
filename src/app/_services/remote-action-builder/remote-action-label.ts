/** What a wizard's screen tells of the request for people to read. The keys are members of `RemoteAction` and a title. */
export type RemoteActionLabel =
  | { key: 'shortLabel' | 'longLabel' | 'pageTitel'; value: string }
  | { key: 'shortLabelTranslate' | 'longLabelTranslate'; value: boolean };

/** A finished text as the long label. */
export function longLabel(text: string): RemoteActionLabel[] {
  return [
    { key: 'longLabel', value: text },
    { key: 'longLabelTranslate', value: false },
  ];
}
