/* What the engine calls of the screens, until their own scripts take this file's place. */

function hideLoader(): void {
  hide('.loaderAssets, .LoaderAnimation, .playAnimation, .playAssets, .overlayBlack');
  setStyle('.breadcrumbs, .template-container', { opacity: '1' });
}
/**
 * Neither builds the page nor hides the loader, unlike withoutAudioFunctions below.
 */
function withAudioFunctions(): void {}
function withoutAudioFunctions(): void {
  // The page is built before the loader goes, so if loadPages throws, the loader stays up.
  loadPages(template, topicData, topicTemplateId, templateAudio, USERSTATE, xmlName);
  hideLoader();
}
function loadCurrentCSS(_address: string): void {}
function preloadingHomeItems(): void {}
function cachePages(): void {}
function fnRandomizeAssessment(): void {}
function pullAssessment(): void {}
function beginScreenMarkup(): string {
  return '';
}
function showCertificate(_percentage: number): void {}
function generateGlossary(): void {}
function glossaryHandler(): void {}
function loadClickAudio(_sound: string): void {}
function clearAudio(): void {}
class Circlebar {
  /**
   * The parameter property keeps the settings on the instance; constructing one draws nothing.
   */
  constructor(readonly settings: RingSettings) {}
}
function checkValuesOnLoad(): void {
  show('#launchBtn');
}
function makeVideoTemplate(
  template: string,
  _data: PageRecord | undefined,
  _at: Position,
  _xmlName: string,
): void {
  // With `||` an empty template, not just a missing one, gives the placeholder paragraph. The
  // record, position and name play no part.
  setMarkup('.template-container .content', template || '<p>A video</p>');
}
function makeMCQWithSingleScenarioRadio(_template: string, _data: PageRecord | undefined): void {}
