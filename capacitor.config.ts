import type { CapacitorConfig } from '@capacitor/cli';

const config: CapacitorConfig = {
  appId: 'app.kez.mobile',
  appName: 'Kez.app',
  webDir: 'www',
  plugins: {
    CapacitorSQLite: {
      iosDatabaseLocation: 'Library/CapacitorDatabase',
      iosIsEncryption: false,
      androidIsEncryption: false,
    },
    // The app hides it itself once the first screen is there.
    SplashScreen: { launchAutoHide: false },
  },
};

export default config;
