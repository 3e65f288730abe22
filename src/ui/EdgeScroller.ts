import { getEdgeScrollSpeed } from "./reorder";

const EDGE_SIZE = 72;
const MAX_EDGE_SPEED = 14;

/** What dragging needs of the scroll view around a list. */
export interface ScrollHost {
  /** The visible part in window coordinates, and how far it is and can be scrolled. */
  measure: () => { top: number; height: number; offset: number; maxOffset: number };
  scrollTo: (offset: number) => void;
}

/** Scrolls a list by itself, frame by frame, while the finger rests near its top or bottom. */
export class EdgeScroller {
  private host: ScrollHost | null = null;
  /** Where the finger is in the window, and how far it has gone since the drag began. */
  private finger = { y: 0, travel: 0 };
  private startOffset = 0;
  private offset = 0;
  private frame = 0;

  setHost(host: ScrollHost | null): void {
    this.host = host;
  }

  setFinger(y: number, travel: number): void {
    this.finger = { y, travel };
  }

  start(onScroll: () => void): void {
    if (!this.host) return;
    this.startOffset = this.offset = this.host.measure().offset;
    const step = () => {
      if (!this.host) return;
      this.scrollALittle(this.host, onScroll);
      this.frame = requestAnimationFrame(step);
    };
    this.frame = requestAnimationFrame(step);
  }

  private scrollALittle(host: ScrollHost, onScroll: () => void): void {
    const { top, height, maxOffset } = host.measure();
    const speed = getEdgeScrollSpeed(this.finger.y - top, height, EDGE_SIZE, MAX_EDGE_SPEED);
    const next = Math.max(0, Math.min(maxOffset, this.offset + speed));
    if (next === this.offset) return;
    this.offset = next;
    host.scrollTo(next);
    onScroll();
  }

  /** How far the finger has gone within the list, whose part in it may be that the list scrolled. */
  travelled(): number {
    return this.finger.travel + this.offset - this.startOffset;
  }

  stop(): void {
    cancelAnimationFrame(this.frame);
    this.startOffset = this.offset;
  }
}
