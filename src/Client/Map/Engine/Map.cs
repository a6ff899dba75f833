/*
 * Answers with fixed values: there is no current map, both sides are 7200 and the zoom conversions
 * return 0.
 */
namespace Skeln.Map;

[Later("Map")]
public sealed class Map
{
    public static Map? currentMap => null;
    public MapData data { get; } = new();
    public Vector3 origin => default;
    public float mapWidth => 7200;
    public float mapHeight => 7200;
    public float CalculateCameraZoom(float cameraHeight) => 0;
    public float CalculateCameraHeightFromZoom(float zoom) => 0;
}
