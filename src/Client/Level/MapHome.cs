namespace Game.Map;

[Later("Board")]
public sealed class MapHome : Component;
