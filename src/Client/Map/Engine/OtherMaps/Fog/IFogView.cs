namespace Skeln.Map;

/// <summary>Shows the fog. The layer's data notifies it of every change.</summary>
public interface IFogView
{
    void ShowTile(int x, int y, int tileType);
    void HideTile(int x, int y);
    void OnCreateRectFog(FogRect fog);
    void OnRemoveRectFog(FogRect fog);

    /// <summary>Called when the camera has risen so far that a single picture shows all the fog, and when it has come back down.</summary>
    void OnLODChange(bool fromAfar);

    /// <param name="pixels">Four bytes for each corner of each tile, which makes two by two pixels per tile.</param>
    void OnMaskChange(byte[] pixels);

    void OnFogHeightChange(float height);

    /// <returns>False if none of these tiles can be opened.</returns>
    bool OnSelectionChange(Rect2D tiles);

    void OnHideSelection();
}
