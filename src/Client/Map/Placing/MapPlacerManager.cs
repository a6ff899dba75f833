namespace Render;

/// <summary>Makes sure that only one object is being placed on the map at a time.</summary>
public sealed class MapPlacerManager : SessionIns<MapPlacerManager>
{
    MapPlacer? mapPlacer;

    public void Init() { }

    public bool IsProcessing => mapPlacer != null;

    public void End() => mapPlacer?.End();

    /// <summary>Registers a new placer and ends the previous one.</summary>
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
