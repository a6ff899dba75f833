namespace Render;

/// <summary>Stores the active placer, and makes sure that there is only one.</summary>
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
