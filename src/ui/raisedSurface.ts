import { createContext, use } from "react";

/** Set by sheets and cards, so that fields and chips on them stand out from their fill. */
export const RaisedSurfaceContext = createContext(false);

export const useIsOnRaisedSurface = () => use(RaisedSurfaceContext);
