import { Stack } from "expo-router";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { EmptyNote } from "@/ui/EmptyNote";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PoliteNote } from "@/ui/PoliteNote";
import { Screen } from "@/ui/Screen";
import { ViewTabs, type ViewTabOption } from "@/ui/ViewTabs";

import type { useAdminList } from "./useAdminList";

interface AdminPageProps<Item extends { id: string }, Tab extends string> {
  title: string;
  tabs: readonly ViewTabOption<Tab>[];
  tab: Tab;
  onTabChange: (tab: Tab) => void;
  notice: string | null;
  list: ReturnType<typeof useAdminList<Item>>;
  emptyText: string;
  renderItem: (item: Item) => ReactNode;
  children?: ReactNode;
}

/** A page of cases by status. Nothing of it shows before the reader is known to be an admin. */
export function AdminPage<Item extends { id: string }, Tab extends string>(
  props: AdminPageProps<Item, Tab>,
) {
  const { list } = props;
  const retry = () => void list.reload();

  if (!list.isAdmin) {
    return (
      <Screen>
        <LoadingOrError error={list.error} onRetry={retry} />
      </Screen>
    );
  }
  return (
    <Screen>
      <Stack.Screen options={{ title: props.title }} />
      <ViewTabs value={props.tab} options={props.tabs} onChange={props.onTabChange} />
      <PoliteNote>{props.notice}</PoliteNote>
      {(list.isLoading || list.error || !list.items) && (
        <LoadingOrError error={list.isLoading ? null : list.error} onRetry={retry} />
      )}
      {!list.isLoading && list.items?.map(props.renderItem)}
      {!list.isLoading && list.items?.length === 0 && <EmptyNote>{props.emptyText}</EmptyNote>}
      {props.children && (
        // While a list loads it would be pushed away by that. What it says stays.
        <View style={!list.items && !list.error && styles.hidden}>{props.children}</View>
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({
  hidden: { display: "none" },
});
