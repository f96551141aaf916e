import type { CapacitorConfig } from '@capacitor/cli';

const config: CapacitorConfig = {
  appId: 'app.kez.mobile',
  appName: 'Kez.app',
  webDir: 'www',
  // With the newer bridge, Android stops telling positions after five minutes in the background.
  android: { useLegacyBridge: true },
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
