namespace Skeln.Map;

/// <summary>The renderers of an element, and its place in the cluster.</summary>
public sealed class BuildingParts
{
    readonly List<Renderer> renderers = [];

    /// <summary>Fired with the new state.</summary>
    public event Action<bool>? visiableChangedEvent;

    public bool isVisible { get; private set; } = true;
    public BuildingLODManager? lodManager { get; private set; }

    /// <summary>Takes all renderers below the root, and lets the element join the cluster.</summary>
    /// <returns>False if it had joined one already; then nothing changes.</returns>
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

    /// <summary>Lets the element leave its cluster, and shows all of it again.</summary>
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

    /// <summary>Leaves that renderer to its owner: it no longer comes and goes with the others.</summary>
    public void FilterRenderer(Renderer renderer) => renderers.Remove(renderer);

    void Enable(bool enabled)
    {
        foreach (var renderer in renderers)
            if (renderer != null) renderer.Enabled = enabled;
    }
}
