namespace Skeln.Helper;

/// <summary>Containers below the framework's root object.</summary>
public sealed class FrameContainers
{
    static readonly Vector3 cachePos = new(0, -1000, 0);

    public FrameContainers(SceneObject root)
    {
        poolContainer = new SceneObject("PoolManager", root) { Active = false };
        poolContainer.Transform.LocalPosition = cachePos;
    }

    /// <summary>Container for pooled objects. Inactive, so that they are neither rendered nor updated.</summary>
    public SceneObject poolContainer { get; }
}
