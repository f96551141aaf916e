import { Injectable } from '@angular/core';
import { isDict, toText } from '../../_util/functions/values';
import { LoggingService } from '../logging/logging.service';
import type { OnBroken } from './record-class';

/**
 * Records of the server that the device does without, since they cannot be read or stored. Another download would bring the
 * same ones.
 */
@Injectable({ providedIn: 'root' })
export class LeftOutRecords {
  private names: string[] = [];

  constructor(private readonly logger: LoggingService) {}

  /** @param list names it for support, such as "branches" */
  of(list: string): OnBroken {
    return (record, reason) => {
      const { id, label, name } = isDict(record) ? record : {};
      const title = [list, id, label ?? name].map(toText).filter(Boolean).join(' ');
      this.logger.error('LeftOutRecords', '- left out', title, reason);
      this.names.push(title);
    };
  }

  /** Those since the last call. */
  take(): readonly string[] {
    const { names } = this;
    this.names = [];
    return names;
  }
}
