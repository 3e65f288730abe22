import { Refusal } from "../http";

/** A refusal in the form of the file service: its own status stands in the body. */
export function fileRefusal(status: number, error: string, message: string): Refusal {
  return new Refusal(400, { statusCode: String(status), error, message });
}

export function notFound(): Refusal {
  return fileRefusal(404, "not_found", "Object not found");
}
