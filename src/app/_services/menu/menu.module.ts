import { NgModule } from '@angular/core';
import { MenuDaoService } from './menu-dao.service';
import { MenuStorageDaoService } from './menu-storage-dao.service';
import { MenuService } from './menu.service';
import { RemoteMenuService } from './remote-menu.service';

@NgModule({
  providers: [
    { provide: MenuService, useExisting: RemoteMenuService },
    { provide: MenuDaoService, useExisting: MenuStorageDaoService },
  ],
})
export class MenuModule {}
