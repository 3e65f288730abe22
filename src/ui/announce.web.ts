export { announce } from "./pageNews";
