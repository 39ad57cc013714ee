import type { AppInfo, StoreRating, Windows } from '../../device';
import { environment } from '../../environments/environment';

/** Asks a learner who has used the app twice for a rating in the store. */
export async function offerStoreRating(app: AppInfo, rating: StoreRating, windows: Windows): Promise<void> {
  const appName = await app.name();
  const packageId = await app.packageId();
  rating.promptWhenDue({
    appName,
    usesUntilPrompt: 2,
    storeAddresses: { ios: environment.appStoreId, android: `market://details?id=${packageId}` },
    texts: {
      title: 'Would you mind rating %@?',
      message: "It won't take more than a minute and helps to promote our app. Thanks for your support!",
      cancelButton: 'No, Thanks',
      laterButton: 'Remind Me Later',
      rateButton: 'Rate It Now',
      question: 'Do you like using %@',
      yesButton: 'Yes!',
      noButton: 'Not really',
      feedbackQuestion: 'Mind giving us some feedback?',
    },
    onNegativeFeedback: () => windows.composeMail(environment.supportMailbox, ''),
  });
}
