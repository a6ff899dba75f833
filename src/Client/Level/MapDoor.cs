namespace Game.Map;

[Later("Board")]
public sealed class MapDoor : Component;
