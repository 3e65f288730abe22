import { countOf, dataOf } from "@/backend/calls";
import { supabase } from "@/backend/client";
import { isRecord, listOf } from "@/backend/readers";

import { type Breadcrumb, SOURCES } from "./slipwake";

export const CRASH_GROUP_STATUSES = ["open", "resolved", "ignored"] as const;
export type CrashGroupStatus = (typeof CRASH_GROUP_STATUSES)[number];
export type CrashSource = (typeof SOURCES)[number];

/** All reports of one fault. */
export interface CrashGroup {
  id: string;
  errorName: string;
  message: string | null;
  topFrame: string | null;
  status: CrashGroupStatus;
  reportCount: number;
  fatalCount: number;
  firstSeenAt: string;
  lastSeenAt: string;
  latestAppVersion: string | null;
}

export interface StoredCrashReport {
  id: string;
  receivedAt: string;
  occurredAt: string;
  source: CrashSource;
  isFatal: boolean;
  errorName: string;
  message: string;
  stack: string | null;
  route: string | null;
  breadcrumbs: Breadcrumb[];
  appVersion: string | null;
  buildNumber: string | null;
  platform: string;
  osVersion: string | null;
  deviceModel: string | null;
  /** Null when the account is gone. */
  reporter: { username: string } | null;
}

const GROUP_COLUMNS = `id,error_name,message,top_frame,status,report_count,fatal_count,
  first_seen_at,last_seen_at,latest_app_version`;
const REPORT_COLUMNS = `id,received_at,occurred_at,source,is_fatal,error_name,message,stack,route,
  breadcrumbs,app_version,build_number,platform,os_version,device_model,
  reporter:profiles!app_errors_user_id_fkey(username)`;

const CRASH_PAGE_SIZE = 50;
const CRASH_REPORTS_PER_GROUP = 20;

export async function getCrashGroups(status: CrashGroupStatus): Promise<CrashGroup[]> {
  const reply = await supabase
    .from("app_error_groups")
    .select(GROUP_COLUMNS)
    .eq("status", status)
    .order("last_seen_at", { ascending: false })
    .order("id")
    .limit(CRASH_PAGE_SIZE);
  return dataOf(reply).map((row) => ({
    id: row.id,
    errorName: row.error_name,
    message: row.message,
    topFrame: row.top_frame,
    status: CRASH_GROUP_STATUSES.find((known) => known === row.status) ?? "open",
    reportCount: row.report_count,
    fatalCount: row.fatal_count,
    firstSeenAt: row.first_seen_at,
    lastSeenAt: row.last_seen_at,
    latestAppVersion: row.latest_app_version,
  }));
}

/** The group's newest reports, the one received last first. */
export async function getCrashReports(groupId: string): Promise<StoredCrashReport[]> {
  const reply = await supabase
    .from("app_errors")
    .select(REPORT_COLUMNS)
    .eq("group_id", groupId)
    .order("received_at", { ascending: false })
    .limit(CRASH_REPORTS_PER_GROUP);
  return dataOf(reply).map((row) => ({
    id: row.id,
    receivedAt: row.received_at,
    occurredAt: row.occurred_at,
    source: SOURCES.find((source) => source === row.source) ?? "manual",
    isFatal: row.is_fatal,
    errorName: row.error_name,
    message: row.message,
    stack: row.stack,
    route: row.route,
    breadcrumbs: listOf(row.breadcrumbs, toBreadcrumb),
    appVersion: row.app_version,
    buildNumber: row.build_number,
    platform: row.platform,
    osVersion: row.os_version,
    deviceModel: row.device_model,
    reporter: row.reporter,
  }));
}

function toBreadcrumb(value: unknown): Breadcrumb | null {
  if (!isRecord(value) || typeof value.route !== "string" || typeof value.at !== "string") {
    return null;
  }
  return { route: value.route, at: value.at };
}

export async function setCrashGroupStatus(
  groupId: string,
  status: CrashGroupStatus,
): Promise<void> {
  const reply = await supabase
    .from("app_error_groups")
    .update({ status })
    .eq("id", groupId)
    .select("id");
  if (dataOf(reply).length === 0) throw new Error("Not allowed to change this crash report.");
}

export async function getOpenCrashGroupCount(): Promise<number> {
  const open = supabase.from("app_error_groups").select("id", { count: "exact", head: true });
  return countOf(await open.eq("status", "open"));
}

/** Each version in which the fault was seen, in the order of the reports. */
export function versionsAffected(reports: readonly StoredCrashReport[]): string[] {
  const versions = reports.flatMap(({ appVersion, buildNumber }) => {
    if (appVersion === null) return [];
    return buildNumber === null ? appVersion : `${appVersion} (${buildNumber})`;
  });
  return [...new Set(versions)];
}
