namespace Render;

/// <summary>Only one thing is placed on the map at a time.</summary>
public sealed class MapPlacerManager : SessionIns<MapPlacerManager>
{
    MapPlacer? mapPlacer;

    public void Init() { }

    public bool IsProcessing => mapPlacer != null;

    public void End() => mapPlacer?.End();

    /// <summary>Ends whatever is being placed, and takes this one in its stead.</summary>
    internal void AddProcessingPlacer(MapPlacer placer)
    {
        End();
        mapPlacer = placer;
    }

    internal void RemoveProcessingPlacer(MapPlacer placer)
    {
        if (mapPlacer == placer) mapPlacer = null;
    }

    protected override void OnSessionEnd() => End();
}
