namespace Skeln.Map;

[Later("Map")]
public static class MapMgr
{
    public static Action<float>? ZoomChangeEvent { get; set; }

    public static void SetCameraEnable(bool enable) { }

    /// <summary>The point of the ground under a point of the screen.</summary>
    public static Vector3 GetMapHitPosition(float x, float y) => default;

    /// <summary>Whether the first thing between the camera and a point of the world carries such a component, itself or in a parent.</summary>
    public static bool Raycast<T>(Vector3 worldPosition, out Transform? hit) where T : class
    {
        hit = null;
        return false;
    }

    public static bool IsLoaded() => false;
    public static Camera? MapCamera => null;
    public static int CurrentLod => 0;
    public static void Init() { }
    public static void DeInit() { }
    public static Vector3 GetLookAtPosition() => default;
}
