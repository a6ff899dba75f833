namespace Skeln.Map;

/// <summary>Shows the fog. The layer's data notifies it of changes.</summary>
public interface IFogView
{
    void ShowTile(int x, int y, int tileType);
    void HideTile(int x, int y);
    void OnCreateRectFog(FogRect fog);
    void OnRemoveRectFog(FogRect fog);

    /// <param name="fromAfar">Whether a single picture shows all the fog, as at all levels of detail except the first.</param>
    void OnLODChange(bool fromAfar);

    /// <param name="pixels">Four bytes for each corner of each tile, which makes two by two pixels per tile.</param>
    void OnMaskChange(byte[] pixels);

    void OnFogHeightChange(float height);

    /// <returns>False to clear the selection, because none of these tiles can be opened.</returns>
    bool OnSelectionChange(Rect2D tiles);

    void OnHideSelection();
}
