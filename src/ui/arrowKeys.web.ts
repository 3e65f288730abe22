import type { KeyboardEvent } from "react";

const STEPS: Record<string, number> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 };

export const arrowKeys = {
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const step = STEPS[event.key];
    const controls = [...event.currentTarget.querySelectorAll<HTMLElement>("[tabindex='0']")];
    const place = controls.findIndex((control) => control === document.activeElement);
    if (step === undefined || place === -1) return;
    event.preventDefault();
    controls[(place + step + controls.length) % controls.length]?.focus();
  },
};

export const focusInBrowser = (control: { focus: () => void } | null) => control?.focus();
