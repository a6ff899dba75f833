namespace Skeln.Map;

/// <summary>
/// A debug display for map developers. Shows the terrain's current and previous level of detail, and draws lines around the area that is
/// filled with tiles (cyan) and around the map's current view (blue).
/// </summary>
public sealed class BlendTerrainLayerDataDebug : Component
{
    const int TopMargin = 190;

    /// <summary>Line widths per unit of camera height. They differ because both areas are usually the same.</summary>
    const float FilledWidth = .01f, ViewWidth = .005f;

    static readonly Color filledColor = Color.Parse("#00FFFF"), viewColor = Color.Parse("#0000FF");

    DrawRegion filled = null!, view = null!;
    Text label = null!;

    public BlendTerrainLayerData? layerData;

    protected override void OnCreate()
    {
        filled = new SceneObject("Filled", SceneObject).Add<DrawRegion>();
        view = new SceneObject("View", SceneObject).Add<DrawRegion>();

        label = DebugOverlay.CreateText("Label", DebugOverlay.New(SceneObject));
        var place = label.RectTransform;
        place.AnchorMin = new(.5f, 1);
        place.AnchorMax = place.AnchorMin;
        place.AnchoredPosition = new(0, -TopMargin);
    }

    protected override void OnUpdate()
    {
        if (layerData == null || Map.currentMap is not { } map) return;

        label.Value = $"current lod: {layerData.currentLOD}, last lod: {layerData.lastLOD}";
        DrawCube(filled, layerData.lastViewport, filledColor, FilledWidth);
        DrawCube(view, map.viewport, viewColor, ViewWidth);
    }

    static void DrawCube(DrawRegion box, Rect area, Color color, float width)
    {
        box.Init(area.Center.OnGround, area.Size.OnGround, color);
        box.width = width * MapCameraMgr.currentCameraHeight;
    }
}
