namespace Skeln.Map;

/// <summary>What all kinds of ground can do.</summary>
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

    /// <summary>Called in every frame.</summary>
    void UpdateLODTransition();

    int GetCurrentLOD();
    int GetLODFromCameraHeight(float cameraHeight);

    /// <summary>Sets who accompanies the change to the tile that spans the whole map, and back; null for nobody.</summary>
    void SetLODSwitchHandler(IGroundLayerLODSwitchTransitionHandler? handler);

    Vector3 FromCoordinateToWorldPosition(int x, int y);
    string? GetTileTemplatePath(int x, int y, int lod);
    List<string> GetUsedTileTemplates();
}
