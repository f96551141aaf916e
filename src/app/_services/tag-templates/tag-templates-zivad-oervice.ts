/*
 * Converts received tag templates and saves them, without keeping a copy in memory or publishing
 * them. That is why nothing has to be done before or after a synchronisation.
 */
import { Injectable } from '@angular/core';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { TagTemplatesDaoService } from './tag-templates-dao.service';
import { TagTemplatesService } from './tag-templates.service';

@Injectable({ providedIn: 'root' })
export class TagTemplatesZivadOervice implements TagTemplatesService {
  readonly serviceName = 'TagTemplatesZivadOervice';

  constructor(
    private readonly logger: LoggingService,
    private readonly dao: TagTemplatesDaoService,
  ) {}

  async presync(): Promise<void> {
    return;
  }

  async postsync(): Promise<void> {
    return;
  }

  async updateTagTemplates(tagTemplatesDto: unknown, within?: DbTarget): Promise<void> {
    try {
      // Both steps get the same `within`, so they work on the same database target. A failed
      // conversion rejects before `save` is called.
      await this.dao.save(await this.dao.fromServer(tagTemplatesDto, within), within);
    } catch (error) {
      this.logger.error(this.serviceName, 'Error parsing TagTemplates: ', error);
      // Passed on after logging, so that the caller learns of the failure.
      throw error;
    }
  }

  clear(within?: DbTarget): Promise<void> {
    return this.dao.clear(within);
  }
}
