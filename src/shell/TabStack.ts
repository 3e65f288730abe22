import { Stack } from "expo-router";
import type { ParamListBase, StackNavigationState } from "expo-router/react-navigation";
import { cloneElement, type ComponentProps, type ReactElement } from "react";

type StackProps = ComponentProps<typeof Stack>;
type ChooseRouter = NonNullable<StackProps["UNSTABLE_router"]>;
type StackState = StackNavigationState<ParamListBase>;

/** `Stack` puts its own router in place of any other. Called as the hook it is, it lets that be added to. */
const useStack: (props: StackProps) => ReactElement<StackProps> = Stack;

/**
 * A page that stands in the stack already comes to its top, and the stack is as long as before. The browser's
 * history follows the length, and would miss that step: so the state also says which pages were shown.
 */
export function TabStack(props: StackProps): ReactElement {
  const stack = useStack(props);
  const { UNSTABLE_router: chooseRouter } = stack.props;
  return cloneElement(stack, { UNSTABLE_router: chooseRouter && withVisits(chooseRouter) });
}

function withVisits(chooseRouter: ChooseRouter): ChooseRouter {
  return (original) => {
    const router = { ...original, ...chooseRouter(original) };
    return {
      ...router,
      getStateForAction(last, action, options) {
        const next = router.getStateForAction(last, action, options);
        return next?.stale === false ? { ...next, history: listVisits(last, next) } : next;
      },
    };
  };
}

/** One key for each step back in the browser, the shown page last. */
function listVisits(last: StackState, next: StackState): unknown[] {
  const visits = last.history ?? last.routes.map(({ key }) => key);
  const shown = next.routes[next.index]?.key;
  if (shown === visits.at(-1)) return visits;
  if (next.routes.length < last.routes.length) {
    const back = visits.lastIndexOf(shown);
    return back < 0 ? next.routes.map(({ key }) => key) : visits.slice(0, back + 1);
  }
  const isReplaced =
    next.routes.length === last.routes.length && !last.routes.some(({ key }) => key === shown);
  return [...(isReplaced ? visits.slice(0, -1) : visits), shown];
}
