import { act, renderHook } from "@testing-library/react-native";
import { useState } from "react";

import { type BookReview, likeReview, unlikeReview } from "./bookReviews";
import { useReviewLikes } from "./useReviewLikes";

jest.mock("./bookReviews", () => ({
  ...jest.requireActual<object>("./bookReviews"),
  likeReview: jest.fn(),
  unlikeReview: jest.fn(),
}));

/** Each write waits for the test to let it succeed or fail. */
function holdWrites() {
  const writes: { kind: string; id: string; end: (error?: Error) => Promise<void> }[] = [];
  const hold = (kind: string) => (id: string) =>
    new Promise<void>((resolve, reject) => {
      const end = (error?: Error) => act(async () => (error ? reject(error) : resolve()));
      writes.push({ kind, id, end });
    });
  jest.mocked(likeReview).mockImplementation(hold("like"));
  jest.mocked(unlikeReview).mockImplementation(hold("unlike"));
  return writes;
}

function renderReviews() {
  const { result } = renderHook(() => {
    const [reviews, setReviews] = useState(
      ["first", "second"].map((id) => ({ id, hasLiked: false, likeCount: 4 }) as BookReview),
    );
    const likes = useReviewLikes((id, change) =>
      setReviews((all) => all.map((review) => (review.id === id ? change(review) : review))),
    );
    return { reviews, likes };
  });
  const find = (id: string) => result.current.reviews.find((review) => review.id === id);
  return {
    likes: () => result.current.likes,
    count: (id: string) => find(id)?.likeCount,
    tap: (id: string) =>
      act(async () => {
        const review = find(id);
        if (review) void result.current.likes.toggle(review);
      }),
  };
}

test("taps during a write are saved after it, one write for a review at a time", async () => {
  const writes = holdWrites();
  const { tap, count } = renderReviews();

  await tap("first");
  await tap("second");
  await tap("first");
  expect([count("first"), count("second")]).toEqual([4, 5]);
  expect(writes).toMatchObject([
    { kind: "like", id: "first" },
    { kind: "like", id: "second" },
  ]);

  await writes[0]?.end();
  expect(writes[2]).toMatchObject({ kind: "unlike", id: "first" });
  await writes[2]?.end();
  expect(count("first")).toBe(4);
  expect(writes).toHaveLength(3);
});

test("a failure shows what is saved, and counts only if the reader still wanted it", async () => {
  const writes = holdWrites();
  const { tap, count, likes } = renderReviews();

  await tap("first");
  await writes[0]?.end(new Error("Couldn't save your like."));
  expect(count("first")).toBe(4);
  expect(likes()).toMatchObject({ error: "Couldn't save your like.", failedId: "first" });

  await tap("first");
  await tap("first");
  await writes[1]?.end(new Error("Couldn't save your like."));
  expect(count("first")).toBe(4);
  expect(likes().error).toBeNull();

  await tap("first");
  expect(writes).toHaveLength(3);
});
