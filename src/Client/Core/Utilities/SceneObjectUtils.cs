namespace Skeln.Utils;

public static class SceneObjectUtils
{
    /// <summary>Does nothing if either is missing or both are the same.</summary>
    /// <param name="resetPos">Puts it at the parent's origin, unturned and unscaled; else it keeps its place in the world.</param>
    public static void SetParent(SceneObject? child, SceneObject? parent, bool resetPos = true)
    {
        if (child == null || parent == null || child == parent) return;

        child.SetParent(parent);
        if (resetPos) child.Transform.ResetLocal();
    }
}
