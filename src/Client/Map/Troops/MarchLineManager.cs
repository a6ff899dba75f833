namespace Render;

/// <summary>
/// The paths of marching troops: a road ahead of the troop, and a thin line behind it. When the camera is high, only the player's own are
/// visible.
/// </summary>
public sealed class MarchLineManager : SessionIns<MarchLineManager>, IMapLodChangeHandler
{
    /// <summary>Id of the preview of a march. Apart from this and the next one, all lines have the ids of their troops.</summary>
    public const long PreviewLineID = 0;

    /// <summary>Id of the line to the pointer while a troop is being dragged to a new target.</summary>
    public const long DraggingLineID = 1;

    readonly Dictionary<long, MarchLine> lines = [];
    SceneObject? root;

    public int MarchLineCount => lines.Count;

    public void Init()
    {
        root = new SceneObject("MarchLines");
        root.KeepOnLoad();
        MapLodChangeRegistry.Register(this);
        TableSet.Current.PrepareNavigation();
    }

    /// <summary>Shows the path of a troop, and replaces the previous one.</summary>
    public void CreateLine(long id, IReadOnlyList<Vector3> path, string owner)
    {
        if (root == null) return;

        var line = lines.GetOrAdd(id, key => new MarchLine(new SceneObject($"MarchLine-{key}", root)));
        line.Show(path, owner, isOwn: id <= DraggingLineID || owner == "mine");
        line.OnLodChange(Skeln.Map.MapMgr.CurrentLod);
    }

    /// <param name="share">Progress of the march, from 0 to 1.</param>
    public void SetMarchedPercent(long id, float share) => lines.GetValueOrDefault(id)?.SetMarchedPercent(share);

    public void RemoveLine(long id)
    {
        if (lines.Remove(id, out var line)) line.Destroy();
    }

    public void OnLodChange(int lod, float cameraHeight)
    {
        foreach (var line in lines.Values) line.OnLodChange(lod);
    }

    protected override void OnSessionEnd()
    {
        MapLodChangeRegistry.Unregister(this);
        root.Alive?.Destroy();
    }
}
