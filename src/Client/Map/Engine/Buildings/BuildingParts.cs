namespace Skeln.Map;

/// <summary>The renderers of an element, and its membership in a cluster.</summary>
public sealed class BuildingParts
{
    readonly List<Renderer> renderers = [];

    /// <summary>Fired with the new visibility.</summary>
    public event Action<bool>? visiableChangedEvent;

    public bool isVisible { get; private set; } = true;
    public BuildingLODManager? lodManager { get; private set; }

    /// <summary>Collects the renderers of the root and its active children, and adds the element to the cluster.</summary>
    /// <returns>False if the element is already in a cluster. Nothing changes then.</returns>
    public bool Init(IBuildingElement element, BuildingLODManager manager, SceneObject root, bool startsVisible = true)
    {
        if (lodManager != null) return false;

        lodManager = manager;
        isVisible = startsVisible;
        renderers.AddRange(root.AllBelow<Renderer>());
        Enable(startsVisible);
        manager.AddCity(element);
        return true;
    }

    /// <summary>Removes the element from its cluster and shows its renderers again.</summary>
    public void Uninit(IBuildingElement element)
    {
        lodManager.Alive?.RemoveCity(element);
        lodManager = null;
        isVisible = true;
        Enable(true);
        renderers.Clear();
        visiableChangedEvent = null;
    }

    public void SetVisible(bool visible)
    {
        if (visible == isVisible) return;

        isVisible = visible;
        Enable(visible);
        visiableChangedEvent?.Invoke(visible);
    }

    /// <summary>Excludes a renderer, so that its owner controls its visibility.</summary>
    public void FilterRenderer(Renderer renderer) => renderers.Remove(renderer);

    void Enable(bool enabled)
    {
        foreach (var renderer in renderers)
            if (renderer != null) renderer.Enabled = enabled;
    }
}
