import { View } from "react-native";

import { nameOrUsername, type Person } from "@/account/person";
import { Avatar } from "@/ui/Avatar";
import { PickRow } from "@/ui/PickRow";

interface FriendPickerProps {
  friends: readonly Person[];
  selectedIds: ReadonlySet<string>;
  onToggle: (id: string) => void;
}

/** Friends of whom a reader picks several. */
export function FriendPicker({ friends, selectedIds, onToggle }: FriendPickerProps) {
  return (
    <View>
      {friends.map((friend) => {
        const name = nameOrUsername(friend);
        return (
          <PickRow
            key={friend.id}
            label={name}
            detail={`@${friend.username}`}
            picture={<Avatar url={friend.avatarUrl} name={name} size={40} />}
            isSelected={selectedIds.has(friend.id)}
            onPress={() => onToggle(friend.id)}
          />
        );
      })}
    </View>
  );
}
