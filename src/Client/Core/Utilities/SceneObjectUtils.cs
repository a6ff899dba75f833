namespace Skeln.Utils;

public static class SceneObjectUtils
{
    /// <summary>Does nothing if an object is missing or both are the same.</summary>
    /// <param name="resetPos">Whether to reset the local position, rotation and scale. Otherwise the object stays in place.</param>
    public static void SetParent(SceneObject? child, SceneObject? parent, bool resetPos = true)
    {
        if (child == null || parent == null || child == parent) return;

        child.SetParent(parent);
        if (resetPos) child.Transform.ResetLocal();
    }
}
