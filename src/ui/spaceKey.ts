// React Native's browser version lets the space bar press buttons only.
document.addEventListener("keydown", (event) => {
  const target = event.target;
  if (event.key !== " " || event.repeat || !(target instanceof HTMLElement)) return;
  if (!target.matches("div:is([role=tab], [role=radio], [role=checkbox], [role=switch])")) return;
  event.preventDefault();
  target.click();
});
