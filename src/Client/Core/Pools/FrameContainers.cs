namespace Skeln.Helper;

/// <summary>The framework's nodes below its root.</summary>
public sealed class FrameContainers
{
    static readonly Vector3 cachePos = new(0, -1000, 0);

    public FrameContainers(SceneObject root)
    {
        poolContainer = new SceneObject("PoolManager", root) { Active = false };
        poolContainer.Transform.LocalPosition = cachePos;
    }

    /// <summary>Inactive, so that what is parked below it is neither drawn nor updated.</summary>
    public SceneObject poolContainer { get; }
}
