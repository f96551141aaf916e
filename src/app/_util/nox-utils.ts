import { JOB_SECTION_LEVELS } from '../_model/job-section';
import { KezError, KEZErrorCodes } from '../_services/error-handler/kez-error';
import { convertStringBool } from './functions/convert-string-bool';
import { formatBytes } from './functions/format-bytes';
import { groupDataListItems } from './functions/group-items';
import { resizeBase64EncodedImage } from './image-scaling';

const DEFAULT_TIMEOUT = 30_000;
const MILLISECONDS_PER_DAY = 86_400_000;

interface TransportJob {
  readonly isReturnTransportType: boolean;
}

/** The small operations that every area shares. */
export class NOXUtils {
  /** Gives a list back as it is, not a copy. */
  static getArrayOfOptionalArray<T>(value: T | T[] | null | undefined): T[] {
    if (value === undefined || value === null) return [];
    return Array.isArray(value) ? value : [value];
  }

  static readonly convertStringBool = convertStringBool;

  static readonly resizeBase64EncodedImage = resizeBase64EncodedImage;

  /** Splits a comma-separated list. Nothing is trimmed, and an empty text gives a list of one empty text. */
  static csl(value: string | null | undefined, defaultValue = ''): string[] {
    return (value || defaultValue).split(',');
  }

  static cslNumber(value: string | null | undefined, defaultValue = ''): number[] {
    return NOXUtils.csl(value, defaultValue).map(Number);
  }

  static lsc(
    list: readonly unknown[] | null | undefined,
    defaultList: readonly unknown[] = [],
    separator = ',',
  ): string {
    return (list ?? defaultList).join(separator);
  }

  static wait(milliseconds: number): Promise<void> {
    return new Promise((resolve) => setTimeout(resolve, milliseconds));
  }

  /** The operation itself goes on after the time-out; its late result is dropped. */
  static addTimeoutToPromise<T>(promise: Promise<T>, milliseconds?: number | null): Promise<T> {
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => reject(timeoutError(milliseconds)), milliseconds ?? DEFAULT_TIMEOUT);
      promise.then(resolve, reject).finally(() => clearTimeout(timer));
    });
  }

  static readonly formatBytes = formatBytes;

  static async timeout(milliseconds?: number | null): Promise<never> {
    await NOXUtils.wait(milliseconds ?? DEFAULT_TIMEOUT);
    throw timeoutError(milliseconds);
  }

  /** The job of a stop that receives returned goods. */
  static getAnyReturnTransportTypeSjob<T extends TransportJob>(jobs: readonly T[]): T | undefined {
    return jobs.find((job) => job.isReturnTransportType) ?? jobs[0];
  }

  /** The job of a stop that receives sold goods and assigned cargo. */
  static getAnyNonReturnTransportTypeSjob<T extends TransportJob>(jobs: readonly T[]): T | undefined {
    return jobs.find((job) => !job.isReturnTransportType) ?? jobs[0];
  }

  /** For display as markup. */
  static getIndentedJobSectionLabel(jobSection: { level?: string; displayLabel: string }): string {
    const depth = Math.max(
      JOB_SECTION_LEVELS.findIndex((level) => level === jobSection.level),
      0,
    );
    return '&nbsp;&nbsp;'.repeat(depth) + jobSection.displayLabel;
  }

  /** Both ends included. */
  static randomIntFromInterval(minimum: number, maximum: number): number {
    return Math.floor(Math.random() * (maximum - minimum + 1) + minimum);
  }

  static daysToMilliseconds(days: number): number {
    return days * MILLISECONDS_PER_DAY;
  }

  static readonly groupDataListItems = groupDataListItems;

  /** True for a plain decimal number; an empty text reads as 0. */
  static isFixed(text: string): boolean {
    return Number.isFinite(Number(text)) && !/e/i.test(text);
  }
}

function timeoutError(milliseconds?: number | null): KezError {
  return new KezError(`Timeout after ${milliseconds ?? DEFAULT_TIMEOUT} milliseconds`, KEZErrorCodes.TIMEOUT);
}
