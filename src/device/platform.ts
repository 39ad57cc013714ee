/** What the client runs on. One flag decides between phone and web: `isPhone`. */
export abstract class Platform {
  abstract readonly isPhone: boolean;
  abstract readonly system: 'ios' | 'android' | 'other';
  abstract readonly isTablet: boolean;
  /** True inside the phone app's own web view, where the plug-ins are at hand. */
  abstract readonly isNativeContainer: boolean;
  /** Resolves when the device's capabilities may be used; on the web when the page is ready. */
  abstract ready(): Promise<void>;
  /** Ends the app; does nothing on the web. */
  abstract exitApp(): void;
  /** Empties what the app's web view keeps of pages. Rejects when it refuses. */
  abstract clearWebCache(): Promise<void>;
}

/** The phone's hardware back button. */
export abstract class BackButton {
  /** Of all registered handlers only the one of the highest priority runs. Gives the way to release it. */
  abstract register(priority: number, handler: () => void): () => void;
}

/** What the device tells of itself; every value is undefined on the web. */
export abstract class DeviceInfo {
  abstract readonly model: string | undefined;
  abstract readonly osVersion: string | undefined;
  abstract readonly uuid: string | undefined;
  abstract readonly containerVersion: string | undefined;
  abstract readonly serial: string | undefined;
}

export abstract class Network {
  /** "none" and "unknown" mean off line. */
  abstract readonly type: 'wifi' | 'cellular' | 'unknown' | 'none';
  /** Calls back on each change. Gives the way to stop that. */
  abstract onChange(handler: (change: 'lost' | 'returned') => void): () => void;
}

/** The installed app package. Each reading may reject. */
export abstract class AppInfo {
  abstract name(): Promise<string>;
  abstract packageId(): Promise<string>;
  abstract version(): Promise<string>;
}

export abstract class Screen {
  abstract hideSplash(): void;
  /** Keeps the page at its own text size, whatever the phone's setting. */
  abstract ignoreTextZoom(): void;
  /** A device that cannot turn its screen ignores it. */
  abstract lockOrientation(orientation: 'landscape' | 'portrait'): void;
  abstract unlockOrientation(): void;
  /** The shown page as a data address. Rejects when the device takes no pictures of it. */
  abstract capture(quality: number): Promise<string>;
}
