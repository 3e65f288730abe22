/** A phone lets a field keep its focus while a button is pressed. */
export const afterPress = (act: () => void): void => act();
