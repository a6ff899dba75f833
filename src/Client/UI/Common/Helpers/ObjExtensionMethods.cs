namespace UI;

public static class ObjExtensionMethods
{
    public static T GetAddCom<T>(this SceneObject sceneObject) where T : Component, new() => sceneObject.GetOrAdd<T>();

    /// <summary>Keeps the position in the world, unless <paramref name="isReset"/> moves the object to the parent's origin.</summary>
    public static void SetParent(this SceneObject sceneObject, Transform? parent, bool isReset)
    {
        sceneObject.SetParent(parent.Alive?.SceneObject);
        if (isReset) sceneObject.Transform.ResetLocal();
    }

    /// <summary>Returns null if there are no texts. A text that isn't a number becomes 0.</summary>
    public static float[]? ToFloatArr(this IReadOnlyList<string>? strings) =>
        strings is { Count: > 0 } ? [.. strings.Select(ConvertUtils.GetFloatFromString)] : null;

    /// <inheritdoc cref="ToFloatArr"/>
    public static int[]? ToIntArr(this IReadOnlyList<string>? strings) =>
        strings is { Count: > 0 } ? [.. strings.Select(ConvertUtils.GetIntFromString)] : null;
}
