/*
 * Stores the map's camera and resource settings as static properties, which nothing here acts on,
 * and loads map files through Content. Text is read as bytes, on which the stream variant builds,
 * and UnloadText frees nothing.
 */
namespace Skeln.Map;

[Later("Map")]
public static class MapModule
{
    public static List<string>? cameraSettings { get; set; }
    public static string configResDirectory { get; set; } = "";
    public static bool cameraClampBorder { get; set; }
    public static bool cameraCheckCircleBorderCollision { get; set; }
    public static float cameraBorderColliderRadius { get; set; }
    public static bool enableUpdateClipPlane { get; set; } = true;
    public static bool enableCameraCollision { get; set; }
    public static bool useNewCameraHeightAutoUpdateAlgorithm { get; set; }
    public static bool is2DGame { get; set; }
}

[Later("Map")]
public static class MapModuleResourceMgr
{
    public static byte[]? LoadTextBytes(string path) => (Content.Load<TextAsset>(path))?.Bytes;
    /// <summary>
    /// A missing file and an empty one both give null, so callers need a single check. The stream
    /// reads from bytes already in memory.
    /// </summary>
    public static Stream? LoadTextStream(string path) => LoadTextBytes(path) is { Length: > 0 } bytes ? new MemoryStream(bytes) : null;
    public static void UnloadText(string path) { }
    public static T? LoadResource<T>(string path) where T : Resource => Content.Load<T>(path);
}

[Later("Map")]
public sealed class MapData
{
    public bool isCircleMap => false;
    public float borderHeight => 0;
    public float farClipOffset => 0;
    public CameraClampInRegion? lookAtAreaClamp { get; set; }
}
