// In this order: the router reads the address as soon as it is loaded.
import "./openedAddress";
import "expo-router/entry";
