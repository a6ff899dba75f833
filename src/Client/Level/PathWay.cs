namespace Game.Map.Path;

[Later("Board")]
public sealed class PathWay : Component;
