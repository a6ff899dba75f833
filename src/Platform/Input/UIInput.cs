using System.Numerics;

namespace Platform;

public static class UIInput
{
    /// <summary>Top-most first.</summary>
    public static void Hits(Vector2 screenPoint, List<SceneObject> into, Canvas? only = null) { }
    /// <summary>To all such handlers of the nearest object, from here upward.</summary>
    public static SceneObject? Send<T>(SceneObject? from, Action<T> call) where T : class => default;
    public static SceneObject? Selected { get; set; }
}
