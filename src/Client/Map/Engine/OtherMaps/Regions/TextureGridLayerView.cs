namespace Skeln.Map;

/// <summary>Shows one of the painted grids to map developers, with each cell in the colour of its id.</summary>
public sealed class TextureGridLayerView : MapLayerView
{
    readonly TextureGridLayerData data;
    TextureGridLayerData.Layer? shown;
    GridPlane? plane;

    public TextureGridLayerView(TextureGridLayerData data) : base(data, loadsLater: false)
    {
        this.data = data;
        data.SetOnPixelsChangeCallback(OnSetPixels);
        OnSwitchLayer(0);
    }

    /// <summary>-1 to hide the grid.</summary>
    public void OnSwitchLayer(int newLayer)
    {
        plane?.OnDestroy();
        plane = null;
        shown = data.GetLayer(newLayer);
        if (shown is not { horizontalTileCount: > 0, verticalTileCount: > 0 } layer) return;

        plane = new(root, default, layer.horizontalTileCount, layer.verticalTileCount, layer.width, layer.height);
        RefreshTexture();
    }

    /// <summary>Paints all cells again. Needed after the colour of an id has changed.</summary>
    public void RefreshTexture()
    {
        if (shown is { } layer)
            OnSetPixels(layer, layer.cells);
    }

    public override void SetZoom(float zoom, bool lodChanged) { }
    public override void ReloadVisibleViews() { }

    public override void OnDestroy()
    {
        OnSwitchLayer(-1);
        base.OnDestroy();
    }

    void OnSetPixels(TextureGridLayerData.Layer layer, Rect2D cells)
    {
        if (layer == shown)
            plane?.Refresh(cells, (x, y) => layer.FindGrid(layer.gridIDs[y, x])?.color ?? default);
    }
}
