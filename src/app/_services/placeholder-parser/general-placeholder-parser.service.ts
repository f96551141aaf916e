/*
 * Turns placeholders in texts of the server into their values at this moment. `parseValue` looks
 * at the first character: a text with '#' goes through the prefix table, then to an object path or
 * to `Placeholders`; other text names an attribute of the given object or stands for itself.
 * `parseMenuParams` sends the dynamic parameters of menu labels the same way. Paths read from
 * `CurrentObjects`, so results change with the working state. A malformed path or an unknown kind
 * gives '' and a warning in the log, not an exception.
 */
import { Injectable } from '@angular/core';
import type { EmpJobMapping } from '../../_model/emp-job-mapping';
import type { JobSection, JobSectionLevel } from '../../_model/job-section';
import type { KEZObject } from '../../_model/kez-object';
import type { MenuEntry, MenuLabelParameter } from '../../_model/menu-entry';
import { dataMember } from '../../_util/functions/data-member';
import { isDict, isString, toText } from '../../_util/functions/values';
import { BranchesService } from '../branches/branches.service';
import { EmpJobMappingsService } from '../emp-job-mapping/emp-job-mappings.service';
import { JobSectionsService } from '../job-section/job-sections.service';
import { LoggingService } from '../logging/logging.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { WorktypesService } from '../worktypes/worktypes.service';
import { CurrentObjects } from './current-objects';
import { PlaceholderParserService } from './placeholder-parser.service';
import { Placeholders } from './placeholders';

/**
 * Stands in the log entries in place of the class name.
 */
const NAME = 'PlaceholderParserService';

export enum VALUE_PREFIX {
  /** What follows is the value. */
  PLAINTEXT = '##',
  /** A value of another form. The form engine reads it from what is stored. */
  FORM_REF = '#form.',
  /** Of today's planned assignment of a job. */
  RESOURCEPLANITEM = '#rpi_',
  /** A label of the current job section. */
  JOBSECTION = '#jobsection.',
}

/**
 * The words that may follow '#jobsection.'. Each value needs its entry in `sectionLabels`; without
 * one it would give '' and a warning.
 */
export enum JOBSECTION_TYPES {
  LEVEL_1 = 'level1',
  LEVEL_2 = 'level2',
  LEVEL_3 = 'level3',
  LEVEL_4 = 'level4',
  UP_TO_LEVEL_1 = 'upto_level1',
  UP_TO_LEVEL_2 = 'upto_level2',
  UP_TO_LEVEL_3 = 'upto_level3',
  UP_TO_LEVEL_4 = 'upto_level4',
  CURRENT = 'current',
  FULL = 'full',
}

@Injectable({ providedIn: 'root' })
export class GeneralPlaceholderParserService implements PlaceholderParserService {
  /** The first prefix that fits decides. */
  private readonly prefixes: [VALUE_PREFIX, (rest: string, value: string, object?: KEZObject) => unknown][] =
    [
      [VALUE_PREFIX.FORM_REF, (_rest, value) => value],
      [
        VALUE_PREFIX.RESOURCEPLANITEM,
        (_rest, value, object) => this.parseDefValueFromEmpJobMapping(this.assignmentOfToday(object), value),
      ],
      [VALUE_PREFIX.PLAINTEXT, (rest) => rest],
      [VALUE_PREFIX.JOBSECTION, (rest) => this.getJobSectionInfo(rest)],
    ];

  /**
   * 'level2' gives the label of the section found for that level alone, 'upto_level2' the full
   * label of the section found. The keys are plain strings because the word is cut from a text and
   * may be unknown.
   */
  private readonly sectionLabels = new Map<string, (section: JobSection) => string>([
    [JOBSECTION_TYPES.LEVEL_1, (section) => this.labelAt('LEVEL_1', section)],
    [JOBSECTION_TYPES.LEVEL_2, (section) => this.labelAt('LEVEL_2', section)],
    [JOBSECTION_TYPES.LEVEL_3, (section) => this.labelAt('LEVEL_3', section)],
    [JOBSECTION_TYPES.LEVEL_4, (section) => this.labelAt('LEVEL_4', section)],
    [JOBSECTION_TYPES.UP_TO_LEVEL_1, (section) => this.labelDownTo('LEVEL_1', section)],
    [JOBSECTION_TYPES.UP_TO_LEVEL_2, (section) => this.labelDownTo('LEVEL_2', section)],
    [JOBSECTION_TYPES.UP_TO_LEVEL_3, (section) => this.labelDownTo('LEVEL_3', section)],
    [JOBSECTION_TYPES.UP_TO_LEVEL_4, (section) => this.labelDownTo('LEVEL_4', section)],
    [JOBSECTION_TYPES.CURRENT, ({ label }) => label],
    [JOBSECTION_TYPES.FULL, (section) => this.jobSections.getFullJobSectionLabel(section)],
  ]);

  constructor(
    private readonly logger: LoggingService,
    private readonly current: CurrentObjects,
    private readonly placeholders: Placeholders,
    private readonly servicejobs: ServicejobsService,
    private readonly branches: BranchesService,
    private readonly empJobMappings: EmpJobMappingsService,
    private readonly worktypes: WorktypesService,
    private readonly jobSections: JobSectionsService,
  ) {}

  parseValue(value: unknown, object?: KEZObject): unknown {
    // Numbers, booleans and objects pass unchanged, while null becomes undefined.
    if (!isString(value)) return value ?? undefined;
    // A tour stop is swapped for its branch, so 'label' then reads the label of the branch. The
    // swap may give undefined, and a text without '#' then stands for itself.
    const owner = object?.id.objRef === 'kez/TourStop' ? this.branchOfStop(object) : object;
    // The text is its own fallback: with an object, 'label' gives that object's label, while 'Good
    // morning' names no attribute and comes back as it was.
    const result = value.startsWith('#')
      ? this.parsePlaceholder(value, owner)
      : owner
        ? readAttribute(owner, value, value)
        : value;
    if (result !== value) this.logger.log(NAME, '- resolved', value, 'to', result);
    return result;
  }

  parseMenuParams({ kind, label }: MenuEntry): Record<string, unknown> {
    if (kind !== 'menuitem' && kind !== 'submenu') return {};
    // Parameters that are not understood drop out in the flattening. When two share a key, the
    // later one wins.
    return Object.fromEntries((label?.params ?? []).flatMap((parameter) => this.menuParameter(parameter)));
  }

  getObjectInfo(path: string): unknown {
    const [kind = '', attribute, ...rest] = path.split('.');
    // Exactly two parts are accepted: 'car.label' passes, 'car' lacks the attribute and
    // 'servicejob.branch.label' has a part too many.
    if (attribute === undefined || rest.length) {
      this.logger.warn(NAME, 'Cannot get Object Info with a invalid path', path);
      return '';
    }
    const object = this.current.ofKind(kind);
    if (object) return readAttribute(object, attribute, '');
    this.logger.warn(NAME, 'Cannot resolve object for', kind);
    return '';
  }

  private parsePlaceholder(value: string, object: KEZObject | undefined): unknown {
    // Has to run before the test for a dot: '#jobsection.level1' would otherwise be taken for a
    // path to an object called 'jobsection'.
    for (const [prefix, resolve] of this.prefixes)
      if (value.startsWith(prefix)) return resolve(value.slice(prefix.length), value, object);
    // '#servicejob.label' loses its '#' and is read as a path, while '#curDate' has no dot and
    // goes to `Placeholders` with its '#'.
    return value.includes('.') ? this.getObjectInfo(value.slice(1)) : this.placeholders.resolve(value);
  }

  /**
   * Gives a list so that an unknown type can yield no pair at all. A static value is not parsed,
   * even if it begins with '#'. A dynamic one whose `objRef` finds no object is parsed without
   * one.
   */
  private menuParameter({ type, key, value, objRef }: MenuLabelParameter): [string, unknown][] {
    if (type === 'static') return [[key, value]];
    return type === 'dynamic' ? [[key, this.parseValue(value, this.getObjectForRef(objRef))]] : [];
  }

  private getObjectForRef(objRef: string | undefined): KEZObject | undefined {
    return this.current.forObjRef(objRef);
  }

  /** The site of the stop's first job, else the stop's first site; the stop itself while it names none. */
  private branchOfStop(stop: KEZObject): KEZObject | undefined {
    const jobId = firstId(stop, 'sjidlist');
    if (!jobId) return stop;
    const job = this.servicejobs.getServiceJobById({ kezId: jobId, objRef: 'kez/ServiceJob' });
    // A job that is found decides alone: without a leading branch the result is undefined, and the
    // stop's own list is not asked. `branchidlist` counts only when the job is not found, and if
    // that is empty too, the stop itself is returned.
    const branchId = job ? job.leadingBranch?.id.kezId : firstId(stop, 'branchidlist');
    if (!job && !branchId) return stop;
    this.logger.log(NAME, '- a branch stands in for the tour stop', branchId);
    return branchId ? this.branches.getBranchById({ kezId: branchId, objRef: 'kez/Branch' }) : undefined;
  }

  /**
   * A service job passed in goes before the one in the state; an object of another kind is
   * ignored. Without a job id there is no lookup, and the caller turns the missing assignment into
   * ''.
   */
  private assignmentOfToday(object: KEZObject | undefined): EmpJobMapping | undefined {
    const jobId = object?.id.objRef === 'kez/ServiceJob' ? object.id : this.current.state?.serviceJobId;
    return jobId && this.empJobMappings.getEmpJobMappingForSjobIdAndDay(jobId, Date.now());
  }

  private parseDefValueFromEmpJobMapping(
    empJobMapping: EmpJobMapping | undefined,
    defValue: string,
  ): string | undefined {
    // The names are compared with their prefix, as `defValue` is the whole placeholder. The
    // comment is handed on as it is, while a work type that is not found gives ''.
    if (!empJobMapping) return '';
    if (defValue === '#rpi_comment') return empJobMapping.comment;
    if (defValue !== '#rpi_wtlabel') return '';
    const worktype = this.worktypes.getWorktypeById({
      kezId: empJobMapping.worktypeid,
      objRef: 'kez/WorkType',
    });
    return worktype?.shortname ?? '';
  }

  private getJobSectionInfo(type: string): string {
    const section = this.current.jobSection;
    // Comes before the look at the word, so without a current section even an unknown word gives
    // '' and no warning.
    if (!section) return '';
    const label = this.sectionLabels.get(type);
    if (label) return label(section);
    this.logger.warn(NAME, 'getJobSectionInfo: unknown jobsection placeholder type', type);
    return '';
  }

  private labelAt(level: JobSectionLevel, section: JobSection): string {
    return this.jobSections.getParentJobSectionWithLevel(level, section, true)?.label ?? '';
  }

  /** Not further down than the section itself. */
  private labelDownTo(level: JobSectionLevel, section: JobSection): string {
    return this.jobSections.getFullJobSectionLabel(
      this.jobSections.getParentJobSectionWithLevel(level, section),
    );
  }
}

/** A property of the object, else a member of its server record, else `missing`. */
function readAttribute(object: KEZObject, name: string, missing: string): unknown {
  // Answered apart, because the property `id` is an object of several parts and not a single value
  // for a text.
  if (name === 'id') return object.getKezId();
  const member = dataMember(object, name) ?? dataMember(object.databag ?? {}, name);
  if (!member) return missing;
  // An object is shown by its label. A value that is present but falsy, 0 and false included,
  // gives ''; `missing` is for names found neither on the object nor in its databag.
  return isDict(member.value) ? toText(member.value['label']) : member.value || '';
}

/**
 * '81_3_5' gives 81. An empty text gives 0 and a text that is no number gives NaN; both are falsy,
 * which is what `branchOfStop` tests for.
 */
function firstId(stop: KEZObject, list: string): number {
  return Number(toText(stop.getValueFromDatabag(list)).split('_')[0]);
}
