namespace UI;

public static class ObjExtensionMethods
{
    public static T GetAddCom<T>(this SceneObject sceneObject) where T : Component, new() => sceneObject.GetOrAdd<T>();

    /// <summary>Keeps the place in the world, unless it is reset to the parent's origin.</summary>
    public static void SetParent(this SceneObject sceneObject, Transform? parent, bool isReset)
    {
        sceneObject.SetParent(parent.Alive?.SceneObject);
        if (isReset) sceneObject.Transform.ResetLocal();
    }

    /// <summary>Null for no texts; what is no number is 0.</summary>
    public static float[]? ToFloatArr(this IReadOnlyList<string>? strings) =>
        strings is { Count: > 0 } ? [.. strings.Select(ConvertUtils.GetFloatFromString)] : null;

    /// <inheritdoc cref="ToFloatArr"/>
    public static int[]? ToIntArr(this IReadOnlyList<string>? strings) =>
        strings is { Count: > 0 } ? [.. strings.Select(ConvertUtils.GetIntFromString)] : null;
}
