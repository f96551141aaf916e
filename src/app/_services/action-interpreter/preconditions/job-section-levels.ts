import { JOB_SECTION_LEVELS, type JobSection, type JobSectionLevel } from '../../../_model/job-section';

const OR_DEEPER = /^(LEVEL_[1-4])_OR_HIGHER$/;

export function isExactLevel(required: string): required is JobSectionLevel {
  return JOB_SECTION_LEVELS.some((level) => level === required);
}

/**
 * Whether the current section is of a required level, such as "LEVEL_2", "LEVEL_2_OR_HIGHER", "ANY" or "HIGHEST". The
 * server calls a level higher that lies deeper. Nothing for a requirement that the app does not know.
 */
export function meetsLevel(
  section: JobSection | undefined,
  required: string,
  hasChildren: boolean,
): boolean | undefined {
  if (required === 'HIGHEST') return !hasChildren;
  if (required === 'ANY') return section !== undefined;
  if (isExactLevel(required)) return section?.level === required;
  const [, least] = OR_DEEPER.exec(required) ?? [];
  if (!least) return undefined;
  return section !== undefined && (section.level ?? 'LEVEL_1') >= least;
}

/** The user must then go up to a section above. */
export function isDeeper(section: JobSection | undefined, level: JobSectionLevel): boolean {
  return (section?.level ?? '') > level;
}
