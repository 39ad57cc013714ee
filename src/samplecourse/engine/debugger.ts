/* A hidden panel that shows where the course stands and jumps to any screen, and the version box. */

const DEBUGGER_SWIPE = 400;
const CONTROL_KEY = 17;
const BACKQUOTE_KEY = 192;
const QUOTE_KEY = 222;

/** Builds the panel's dots, one for each flag, and arms its controls. */
function createDedubDots(): void {
  const dots = arrayScorm.flatMap((topics, module) =>
    topics.flatMap((screens, topic) =>
      screens.map((flag, screen) => {
        const dot = document.createElement('button');
        dot.type = 'button';
        dot.id = `page_${module}_${topic}_${screen}`;
        dot.className = `debu_dots ${flag === '0' ? '' : 'debu_completed'}`;
        dot.title = courseStructure.course.module[module].topic[topic].screen[screen].xmlName;
        listen(dot, 'click', () => jumpToPage(module, topic, screen));
        return dot;
      }),
    ),
  );
  document.querySelector('.debu_course_status')?.replaceChildren(...dots);
  if (arrayScorm[0][0][0] === '0') addClass('#page_0_0_0', 'debu_in_progress');

  const [{ Delivery, Engine: engine }] = config;
  setText('#delivery_status', `${Delivery.Date} - ${Delivery.Version}`);
  setText('#engine_status', `${engine.Date} - ${engine.Version}`);
  listen('#tempJump', 'click', jumpToTypedPage);
  listen('#nextBtn', 'click', () => {
    makrPageComplete(USERSTATE);
    Engine.showNextPage();
  });
  listen('#backBtn', 'click', Engine.showPrevPage);
  listen('.third_part', 'click', () => hide('#debugger'));
  openDebuggerBySwipe();
}

/** Goes to "module,topic,screen"; a text that names no screen is left alone. */
function jumpToTypedPage(): void {
  const field = document.querySelector<HTMLInputElement>('#goNum');
  const [module, topic, screen] = (field?.value ?? '').split(',').map(Number);
  if (courseStructure.course.module[module]?.topic[topic]?.screen[screen]) jumpToPage(module, topic, screen);
}

function openDebuggerBySwipe(): void {
  const starts = new Map<number, number>();
  document.addEventListener('touchstart', ({ changedTouches }) => {
    for (const { identifier, clientX } of changedTouches) starts.set(identifier, clientX);
  });
  document.addEventListener('touchend', ({ changedTouches }) => {
    for (const { identifier, clientX } of changedTouches) {
      if (clientX - (starts.get(identifier) ?? Infinity) >= DEBUGGER_SWIPE) show('#debugger');
    }
  });
}

function showPositionInDebugger(): void {
  const { module, topic, screen } = USERSTATE;
  setText('#html_no', xmlName);
  setText('#debu_module_no', module);
  setText('#debu_topic_no', topic);
  setText('#debu_slide_no', screen);
  addClass(`#page_${module}_${topic}_${screen}`, 'debu_in_progress');
}

// Control and backquote open the panel, control and quote the version box.
{
  const held = new Set<number>();
  const toggle = (selector: string): void => {
    all(selector).forEach((box) => (box.hidden = !box.hidden));
    held.clear();
  };
  window.addEventListener('keyup', ({ keyCode }) => held.delete(keyCode));
  window.addEventListener('keydown', ({ keyCode }) => {
    held.add(keyCode);
    if (!held.has(CONTROL_KEY)) return;
    if (keyCode === BACKQUOTE_KEY) {
      setText('#audio_path', document.querySelector<HTMLAudioElement>('.audioPlayer')?.src ?? '');
      toggle('#debugger');
    }
    if (keyCode === QUOTE_KEY) toggle('.eVersion');
  });
}
