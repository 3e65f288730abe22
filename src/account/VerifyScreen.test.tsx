import { fireEvent, screen, waitFor } from "@testing-library/react-native";
import { renderRouter } from "expo-router/testing-library";

import { guestClient, sql } from "../../local/testing/readers";
import { AuthProvider } from "./AuthProvider";
import { SignInScreen } from "./SignInScreen";
import { VerifyScreen } from "./VerifyScreen";

afterEach(() => jest.restoreAllMocks());

test("whoever loses the answer to their code is told that the account may be ready", async () => {
  const email = "nora@example.com";
  const data = { username: "nora" };
  await guestClient().auth.signUp({ email, password: "a long password", options: { data } });
  const [mail] = await sql<{ code: string }>(
    `select substring(body from '\\d{6}') as code from auth.local_mail where address = $1`,
    [email],
  );
  const realFetch = globalThis.fetch;
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  jest.spyOn(globalThis, "fetch").mockImplementation(async (input, init) => {
    const reply = await realFetch(input, init);
    const address = input instanceof Request ? input.url : String(input);
    if (address.includes("/auth/v1/verify") && reply.ok) throw new TypeError("offline");
    return reply;
  });

  const pages = { index: () => <SignInScreen />, verify: () => <VerifyScreen /> };
  renderRouter(pages, { wrapper: AuthProvider });
  jest.useRealTimers(); // The renderer brings false ones.
  fireEvent.changeText(screen.getByLabelText("Email or username"), "nora");
  fireEvent.changeText(screen.getByLabelText("Password"), "a long password");
  fireEvent.press(screen.getByText("Sign in"));
  fireEvent.press(await screen.findByText("Enter your code"));
  fireEvent.changeText(await screen.findByLabelText("Email"), email);
  const enter = (code: string) => fireEvent.changeText(screen.getByLabelText("6-digit code"), code);

  enter("000000");
  await screen.findByText("That code is wrong or has expired.", { exact: false });
  expect(screen.queryByText(/may be ready/)).toBeNull();
  // As an Arabic keyboard types it.
  enter((mail?.code ?? "").replace(/\d/g, (digit) => "٠١٢٣٤٥٦٧٨٩".charAt(Number(digit))));
  await screen.findByText(/may be ready/);
  // The code is used up by now, which says nothing of the account.
  await waitFor(() => expect(screen.getByLabelText("6-digit code").props.value).toBe(""));
  enter(mail?.code ?? "");
  await screen.findByText("That code is wrong or has expired.", { exact: false });
  expect(screen.getByText(/may be ready/)).toBeTruthy();
});
