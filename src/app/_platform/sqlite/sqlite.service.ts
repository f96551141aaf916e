import { Injectable } from '@angular/core';
import { CapacitorSQLite, SQLiteConnection } from '@capacitor-community/sqlite';
import { Capacitor } from '@capacitor/core';
import { BehaviorSubject } from 'rxjs';
import { SqliteWebPlugin } from './sqlite-web-plugin';

/** The connection manager of the SQL plugin, over the phones' plugin or its browser side. */
@Injectable({ providedIn: 'root' })
export class SQLiteService extends SQLiteConnection {
  readonly isWeb: boolean;
  readonly isAndroid = Capacitor.getPlatform() === 'android';
  readonly isOpenElsewhere$: BehaviorSubject<boolean>;
  /** False in a browser that cannot keep a database: an old one, or any under an address without https. */
  readonly isSupported: boolean;
  /** Ends when the app is open nowhere else on this device. */
  readonly claimDatabases: () => Promise<void>;

  constructor() {
    const isWeb = Capacitor.getPlatform() === 'web';
    const web = isWeb ? new SqliteWebPlugin() : undefined;
    super(web ?? CapacitorSQLite);
    this.isWeb = isWeb;
    this.isSupported =
      !isWeb || ('locks' in navigator && 'storage' in navigator && 'getDirectory' in navigator.storage);
    this.isOpenElsewhere$ = web?.isOpenElsewhere$ ?? new BehaviorSubject(false);
    this.claimDatabases = async () => web?.claimDatabases();
  }
}
