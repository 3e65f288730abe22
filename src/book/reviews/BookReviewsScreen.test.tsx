import { fireEvent, screen, waitFor } from "@testing-library/react-native";
import { renderRouter } from "expo-router/testing-library";

import { AuthProvider } from "@/account/AuthProvider";

import { loseAnswers } from "../../../local/testing/network";
import { addReader, signInAs, sql } from "../../../local/testing/readers";
import { addWork, insert } from "../../../supabase/tests/rows";
import { BookReviewsScreen } from "./BookReviewsScreen";

const press = async (name: RegExp | string) =>
  fireEvent.press(await screen.findByRole("button", { name }));

test("a reply whose answer is lost is posted once, also after its thread was closed", async () => {
  const writer = await addReader();
  const { id: workId } = await addWork();
  const review = await insert("reviews", { user_id: writer.id, work_id: workId, stars: 4 });
  await signInAs(writer);
  renderRouter(
    {
      "book/[workId]/reviews": () => (
        <AuthProvider>
          <BookReviewsScreen />
        </AuthProvider>
      ),
    },
    { initialUrl: `/book/${workId}/reviews` },
  );
  jest.useRealTimers(); // The renderer brings false ones.

  await press(/^Reply/);
  fireEvent.changeText(await screen.findByLabelText("Your reply"), "Indeed.");
  const fetch = loseAnswers("/rest/v1/");
  await press("Post reply");
  await screen.findByText("Couldn't save your reply. Try again.");
  fetch.mockRestore();

  await press(/^Hide replies/);
  await press(/^Reply|^1 reply/);
  await press("Post reply");
  await waitFor(() => expect(screen.getByLabelText("Your reply").props.value).toBe(""));
  expect(
    await sql("select body from public.review_replies where review_id = $1", [review.id]),
  ).toEqual([{ body: "Indeed." }]);
});
