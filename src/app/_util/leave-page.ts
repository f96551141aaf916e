import type { NavController } from '@ionic/angular/nav-controller';

/** Goes to this address, else to the page behind. There is none behind a page that was opened by its address. */
export async function leavePage(navigation: NavController, url?: string): Promise<void> {
  if (url) await navigation.navigateBack(url);
  else if (!(await navigation.pop())) await navigation.navigateRoot('/tabbar');
}
