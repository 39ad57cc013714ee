/* The run-time object of SCORM 1.2 stands in a window above this one, or in the window that opened it. */
const scorm = (() => {
  const above = (start) => {
    for (let frame = start; frame; frame = frame.parent === frame ? null : frame.parent) {
      try {
        if (frame.API) return frame.API;
      } catch {
        return null; // a window of another site
      }
    }
    return null;
  };
  return above(window) || (window.opener && above(window.opener));
})();
const get = (element) => (scorm ? String(scorm.LMSGetValue(element)) : '');
const set = (element, value) => scorm && scorm.LMSSetValue(element, String(value));

const openedAt = Date.now();
function sessionTime() {
  const seconds = Math.round((Date.now() - openedAt) / 1000);
  return [seconds / 3600, (seconds / 60) % 60, seconds % 60].map((part) => String(Math.floor(part)).padStart(2, '0')).join(':');
}
