namespace Game.Map;

[Later("Level")]
public sealed class MapInfo : Component
{
    public Transform[] heroBornPoss = [];
    public List<SceneObject> soldierBornLand = [];
}
