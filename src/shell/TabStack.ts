import { Stack, useNavigation } from "expo-router";
import type { BottomTabNavigationProp } from "expo-router/js-tabs";
import type { ParamListBase, StackNavigationState } from "expo-router/react-navigation";
import { cloneElement, type ComponentProps, type ReactElement } from "react";

type StackProps = ComponentProps<typeof Stack>;
type ChooseRouter = NonNullable<StackProps["UNSTABLE_router"]>;
type StackState = StackNavigationState<ParamListBase>;

/** `Stack` puts its own router in place of any other. Called as the hook it is, it lets that be added to. */
const useStack: (props: StackProps) => ReactElement<StackProps> = Stack;

/**
 * The browser's history follows the length of the stack's, and would miss that a page came up again, or that
 * other tabs were shown in between. So the state also says which pages were shown.
 */
export function TabStack(props: StackProps): ReactElement {
  const stack = useStack(props);
  const tabs = useNavigation<BottomTabNavigationProp<ParamListBase>>();
  const { UNSTABLE_router: chooseRouter } = stack.props;
  const countTabVisits = () => tabs.getState().history.length;
  return cloneElement(stack, {
    UNSTABLE_router: chooseRouter && withVisits(chooseRouter, countTabVisits),
  });
}

function withVisits(chooseRouter: ChooseRouter, countTabVisits: () => number): ChooseRouter {
  return (original) => {
    const router = { ...original, ...chooseRouter(original) };
    return {
      ...router,
      getStateForAction(last, action, options) {
        const next = router.getStateForAction(last, action, options);
        if (next?.stale !== false) return next;
        return { ...next, history: listVisits(last, next, countTabVisits()) };
      },
    };
  };
}

/**
 * One for each step back in the browser, the shown page last. Closed pages go from the end, but not past another
 * tab: there the page that appears takes their place.
 */
function listVisits(last: StackState, next: StackState, tabVisit: number): string[] {
  const prefix = `${tabVisit} `;
  const nameShown = ({ routes, index }: StackState) => `${prefix}${routes[index]?.key}`;
  // A page that was opened along with the one above it was never shown.
  const before = (last.history as string[] | undefined) ?? last.routes.map(() => "");
  const visits = [...before.slice(0, -1), nameShown(last)];

  const open = next.routes.map(({ key }) => prefix + key);
  const isKept = (visit: string) => open.includes(visit) || !visit.startsWith(prefix);
  const kept = visits.slice(0, visits.findLastIndex(isKept) + 1);
  const shown = nameShown(next);
  return kept.at(-1) === shown ? kept : [...kept, shown];
}
