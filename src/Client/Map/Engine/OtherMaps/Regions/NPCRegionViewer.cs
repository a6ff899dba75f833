/*
 * Keeps at most one coloured plane for the map in a static field. Create replaces it, and after
 * OnDestroy the other calls find null and do nothing.
 */
namespace Skeln.Map;

/// <summary>Colours the regions of the whole map. The higher the level of a region, the darker its colour.</summary>
public static class NPCRegionViewer
{
    const float Alpha = .65f;

    static GridPlane? squares;

    public static bool visible => squares is { active: true };

    /// <param name="regionLevel">Row by row.</param>
    public static void Create(
        IReadOnlyList<int> regionLevel, int regionMaxLevel, float regionWidth, float regionHeight, Color lighterColor, Color darkerColor)
    {
        if (Map.currentMap is not { } map) return;

        OnDestroy();
        // Rounding up covers the map's far edge: a width of 1000 with regions of 300 gives 4
        // columns and a plane 1200 wide.
        int cols = (int)MathF.Ceiling(map.mapWidth / regionWidth);
        int rows = (int)MathF.Ceiling(map.mapHeight / regionHeight);
        squares = new(map.view.root, default, cols, rows, cols * regionWidth, rows * regionHeight);
        squares.Refresh(Rect2D.Grid(cols, rows), (x, y) =>
        {
            // A level of 2 out of 4 gives 0.5, halfway between the colours. Max prevents division
            // by zero.
            float share = Math.Clamp((float)regionLevel[x + y * cols] / Math.Max(1, regionMaxLevel), 0, 1);
            return Color.Lerp(lighterColor, darkerColor, share) with { A = Alpha };
        });
    }

    public static void SetVisible(bool visible) => squares?.active = visible;

    public static void OnDestroy()
    {
        squares?.OnDestroy();
        squares = null;
    }
}
