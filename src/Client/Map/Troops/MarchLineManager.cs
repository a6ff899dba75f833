namespace Render;

/// <summary>The ways of the troops on the map: a road ahead, a thin track behind. From high up only the player's own are seen.</summary>
public sealed class MarchLineManager : SessionIns<MarchLineManager>, IMapLodChangeHandler
{
    /// <summary>The id of the line that shows a march before it is sent. All but these two have the ids of their troops.</summary>
    public const long PreviewLineID = 0;

    /// <summary>The id of the line that follows the finger.</summary>
    public const long DraggingLineID = 1;

    readonly Dictionary<long, MarchLine> lines = [];
    SceneObject? root;

    public int MarchLineCount => lines.Count;

    public void Init()
    {
        root = new SceneObject("MarchLines");
        root.KeepOnLoad();
        MapLodChangeRegistry.Register(this);
        TableSet.Current.PrepareWays();
    }

    /// <summary>Shows the way of a troop, in place of the one before.</summary>
    public void CreateLine(long id, IReadOnlyList<Vector3> way, string owner)
    {
        if (root == null) return;

        var line = lines.GetOrAdd(id, key => new MarchLine(new SceneObject($"MarchLine-{key}", root)));
        line.Show(way, owner, isOwn: id <= DraggingLineID || owner == "mine");
        line.OnLodChange(Skeln.Map.MapMgr.CurrentLod);
    }

    /// <param name="share">How much of the way is done, from 0 to 1.</param>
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
