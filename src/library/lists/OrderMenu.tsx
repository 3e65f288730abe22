import { useTranslation } from "@/backend/i18n";
import { ActionMenu } from "@/ui/ActionMenu";

interface OrderMenuProps {
  title: string;
  place: number;
  count: number;
  onMove: (from: number, to: number) => void;
  onRemove: () => void;
  onClose: () => void;
}

/** What can be done with one book of a list that is being put in order. */
export function OrderMenu(props: OrderMenuProps) {
  const { t } = useTranslation();
  const { place, onClose } = props;
  const last = props.count - 1;
  const then = (act: () => void) => () => {
    onClose();
    act();
  };

  return (
    <ActionMenu
      visible
      title={props.title}
      actions={[
        {
          label: t("library.lists.order.moveToTop"),
          isDisabled: place === 0,
          onPress: then(() => props.onMove(place, 0)),
        },
        {
          label: t("library.lists.order.moveToBottom"),
          isDisabled: place === last,
          onPress: then(() => props.onMove(place, last)),
        },
        {
          label: t("library.lists.order.removeFromList"),
          isDestructive: true,
          onPress: then(props.onRemove),
        },
      ]}
      onClose={onClose}
    />
  );
}
