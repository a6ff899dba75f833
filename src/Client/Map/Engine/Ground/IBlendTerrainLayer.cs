namespace Skeln.Map;

/// <summary>The common interface of all types of terrain.</summary>
public interface IBlendTerrainLayer
{
    int verticalTileCount { get; }
    int horizontalTileCount { get; }
    float tileWidth { get; }
    float tileHeight { get; }
    Vector3 layerOffset { get; }
    MapLayerLODConfig? lodConfig { get; }
    bool active { get; set; }

    bool HasTile(int x, int y);
    bool UpdateViewport(Rect viewport, float zoom);

    /// <summary>Called once per frame.</summary>
    void UpdateLODTransition();

    int GetCurrentLOD();
    int GetLODFromCameraHeight(float cameraHeight);

    /// <summary>Sets the handler for transitions between levels of detail. Without one (null), there are no transitions.</summary>
    void SetLODSwitchHandler(IGroundLayerLODSwitchTransitionHandler? handler);

    Vector3 FromCoordinateToWorldPosition(int x, int y);
    string? GetTileTemplatePath(int x, int y, int lod);
    List<string> GetUsedTileTemplates();
}
