namespace Skeln;

/// <summary>Helpers for scene objects, cameras and durations.</summary>
public static partial class SCommon
{
    public const float FLOAT_EPSILON = .00001f;

    static long uniqueIndex = 1000;

    /// <summary>Returns item1001, item1002 …</summary>
    public static string GetUniqueName(string prefix) => $"{prefix}{++uniqueIndex}";

    public static bool ApproximatelyVec3(Vector3 a, Vector3 b) => Vector3.LessThanAll(Vector3.Abs(a - b), new(FLOAT_EPSILON));

    /// <summary>Clones the object with the same parent and position. The clone is always active.</summary>
    public static SceneObject? CloneSceneObject(SceneObject? obj, bool show = true)
    {
        if (obj == null) return null;

        var copy = obj.Clone(obj.Parent);
        copy.Active = true;
        return copy;
    }

    /// <summary>Returns false if there is no camera.</summary>
    public static bool IsOutScreen(Camera? camera, Vector3 worldPos) => camera != null && IsOutside(camera, worldPos, 0);

    /// <summary>Allows a margin of a tenth of the screen. Returns true if there is no camera.</summary>
    public static bool IsOutScreenEx(Camera? camera, Vector3 worldPos) => camera == null || IsOutside(camera, worldPos, .1f);

    /// <summary>Allows a margin of four tenths of the screen. Returns true if there is no camera.</summary>
    public static bool IsOutServerViewEx(Camera? camera, Vector3 worldPos) => camera == null || IsOutside(camera, worldPos, .4f);

    /// <summary>Copies all entries of <paramref name="src"/> to <paramref name="dest"/> and returns it.</summary>
    public static Dictionary<K, V> TableMerge<K, V>(Dictionary<K, V> dest, IReadOnlyDictionary<K, V> src) where K : notnull
    {
        foreach (var (key, value) in src) dest[key] = value;
        return dest;
    }

    /// <summary>Returns text like [1, 2, 3].</summary>
    public static string ListToString<T>(IEnumerable<T> array) => $"[{string.Join(", ", array)}]";

    static bool IsOutside(Camera camera, Vector3 worldPos, float margin)
    {
        var view = camera.WorldToView(worldPos);
        return view.X < -margin || view.X > 1 + margin || view.Y < -margin || view.Y > 1 + margin;
    }
}
