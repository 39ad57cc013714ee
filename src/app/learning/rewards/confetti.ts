/** Paper that bursts out of one point of a canvas, flutters and falls off its lower edge. */

const PIECES = 450;
const COLOURS = ['#e87050', '#c77802', '#fce965', '#a5cb56', '#34c4e6'];
/** Time goes by frames, so that a slow device shows the same flight, only slower. */
const FRAME = 1 / 60;
const DISC_TIME = 0.1;
const RADIUS = 24;

interface Point {
  readonly x: number;
  readonly y: number;
}

type Curve = readonly [Point, Point, Point, Point];

interface Piece {
  readonly path: Curve;
  readonly duration: number;
  readonly color: string;
  time: number;
  place?: Point;
  turn: number;
  height: number;
}

let context: CanvasRenderingContext2D | null = null;
let pieces: Piece[] = [];
/** A dial fills up and a disc vanishes before the first burst of a page, and only then. */
let dial = 0;
let disc = 0;
let isRunning = false;

/** Starts a burst on the page's first `drawing_canvas`. Pieces that still fly are gone. */
export function startConfettiAnimation(): void {
  const canvas = document.getElementById('drawing_canvas') as HTMLCanvasElement | null;
  if (!canvas) throw new Error('The page has no drawing_canvas');
  canvas.width = screen.width <= 425 ? 600 : screen.width <= 768 ? 1000 : 1300;
  canvas.height = 700;
  context = canvas.getContext('2d');
  pieces = Array.from({ length: PIECES }, () => newPiece(canvas.width, canvas.height));
  if (isRunning || !context) return;
  isRunning = true;
  requestAnimationFrame(loop);
}

function newPiece(width: number, height: number): Piece {
  const somewhere = () => ({ x: Math.random() * width, y: Math.random() * height });
  return {
    path: [
      { x: width * 0.5, y: height * 0.2 },
      somewhere(),
      somewhere(),
      { x: Math.random() * width, y: height + 64 },
    ],
    duration: 3 + Math.random() * 4,
    color: COLOURS[Math.floor(Math.random() * COLOURS.length)],
    time: 0,
    turn: 0,
    height: 1,
  };
}

function loop(): void {
  if (!context) return;
  context.clearRect(0, 0, context.canvas.width, context.canvas.height);
  if (dial < 1) {
    dial = Math.min(dial + 1 / 25, 1);
    drawDial(context, dial);
  } else if (disc < DISC_TIME) {
    disc = Math.min(disc + FRAME, DISC_TIME);
    drawDisc(context, 1 - inBack(disc / DISC_TIME));
  } else {
    for (const piece of pieces) {
      step(piece);
      draw(context, piece);
    }
  }
  // Once the last piece has left the canvas there is nothing to draw.
  isRunning = pieces.some(({ time, duration }) => time < duration);
  if (isRunning) requestAnimationFrame(loop);
}

function step(piece: Piece): void {
  piece.time = Math.min(piece.time + FRAME, piece.duration);
  const flown = 1 + (piece.time / piece.duration - 1) ** 3;
  const next = cubeBezier(piece.path, flown);
  if (piece.place) piece.turn = Math.atan2(next.y - piece.place.y, next.x - piece.place.x) + Math.PI / 2;
  piece.height = Math.sin(Math.PI * flown * 10);
  piece.place = next;
}

function draw(canvas: CanvasRenderingContext2D, { place, turn, height, color }: Piece): void {
  if (!place) return;
  canvas.save();
  canvas.translate(place.x, place.y);
  canvas.rotate(turn);
  canvas.scale(1, height);
  canvas.fillStyle = color;
  canvas.fillRect(-5.5, -5, 11, 10);
  canvas.restore();
}

function drawDial(canvas: CanvasRenderingContext2D, progress: number): void {
  canvas.fillStyle = '#000';
  canvas.beginPath();
  canvas.arc(0, 0, RADIUS, -Math.PI / 2, Math.PI * 2 * progress - Math.PI / 2);
  canvas.lineTo(0, 0);
  canvas.fill();
}

function drawDisc(canvas: CanvasRenderingContext2D, size: number): void {
  canvas.fillStyle = '#000';
  canvas.beginPath();
  canvas.arc(0, 0, RADIUS * size, 0, Math.PI * 2);
  canvas.fill();
}

/** Runs a little backwards before it goes. */
const inBack = (share: number) => share ** 2 * (2.70158 * share - 1.70158);

export function cubeBezier([p0, p1, p2, p3]: Curve, share: number): Point {
  const rest = 1 - share;
  const weights = [rest ** 3, 3 * rest ** 2 * share, 3 * rest * share ** 2, share ** 3];
  const sum = (axis: 'x' | 'y') =>
    [p0, p1, p2, p3].reduce((total, point, at) => total + weights[at] * point[axis], 0);
  return { x: sum('x'), y: sum('y') };
}
