namespace Skeln.Map;

/// <summary>
/// The land of the alliances. When claims change, the ownership and borders are calculated on another thread, from a copy of the claims.
/// Until that has finished, land belongs to its previous owners.
/// </summary>
public sealed class MapLayerTerritory(string name, SceneObject layerRootNode) : MapLayer(name, layerRootNode)
{
    readonly Dictionary<(long Alliance, LandCell Center, bool IsTemp), Territory> allTerritoryList = [];
    readonly TerritoryLines lines = new();
    readonly List<TerritoryLine> battleLines = [];

    Task<(TerritoryGrid, List<TerritoryBorder>)>? calculation;
    TerritoryGrid grid = TerritoryGrid.Empty;
    TerritoryLine? preview;
    bool needsCalculation;

    /// <summary>Names of all visible borders.</summary>
    public IReadOnlyCollection<string> Lines => lines.Names;

    /// <summary>Whether all claims have been processed and drawn.</summary>
    public bool IsUpToDate => !needsCalculation && calculation == null && lines.IsComplete;

    /// <summary>Width of the map, in cells.</summary>
    static int Side => (int)MathF.Ceiling(MapMgr.GetMapSize().X / LandCell.Size);

    /// <summary>Sets the colour of an alliance's borders. Keeps an existing colour unless the update is forced.</summary>
    public void SubmitGroup(long groupID, Color color, bool forceUpdate = false)
    {
        if (!forceUpdate && lines.HasColor(groupID)) return;

        lines.SetColor(groupID, color);
        needsCalculation = true;
    }

    /// <summary>Claims the land around a building for an alliance. Replaces its previous claim for the same cell.</summary>
    /// <param name="x">In world units, like y.</param>
    /// <param name="width">In thousandths of a unit, like the height.</param>
    /// <param name="createTime">0 if the building isn't finished yet.</param>
    /// <param name="isSrc">Whether land connected to this claim is effective, which means that it fully belongs to the alliance.</param>
    /// <param name="isTemp">Distinguishes this from another claim of the alliance in the same cell.</param>
    public void SubmitRect(long id, int x, int y, int width, int height, long createTime, bool isSrc, bool isTemp, int type = 1)
    {
        if (width < 1 || height < 1) return;

        var center = CellAt(x, y);
        var area = LandArea.Around(center, width, height);
        allTerritoryList[(id, center, isTemp)] = new(id, center, area, createTime, isSrc, isTemp, (UnionTerritoryType)type);
        needsCalculation = true;
    }

    public void RemoveRect(long id, int x, int y, bool isTemp)
    {
        if (allTerritoryList.Remove((id, CellAt(x, y), isTemp))) needsCalculation = true;
    }

    /// <summary>
    /// Returns the alliance that owns the position; 0 for land claimed without an owner, such as the throne's, and -1 for free land.
    /// </summary>
    public long GetTerritoryId(Vector3 pos) => OwnerAt(pos)?.ID ?? -1;

    /// <param name="isEffect">Whether the land there is effective, regardless of its owner.</param>
    public bool IsInTerritory(long id, Vector3 pos, out bool isEffect)
    {
        isEffect = grid.IsEffective(LandCell.At(pos));
        return OwnerAt(pos)?.ID == id;
    }

    public bool IsInOtherTerritory(long id, Vector3 pos) => OwnerAt(pos) is { } owner && owner.ID != id;

    /// <summary>Whether the position belongs to a building of this type. False as soon as the building has been removed.</summary>
    public bool IsInTerritoryByType(Vector3 pos, int type) =>
        OwnerAt(pos) is { } owner && (int)owner.Type == type && allTerritoryList.ContainsKey((owner.ID, owner.Center, owner.IsTemp));

    /// <summary>
    /// Whether a claim at this position would overlap or touch effective land of the alliance. The cell in the centre doesn't count.
    /// </summary>
    /// <param name="width">In thousandths of a unit, like the height.</param>
    public bool IsConnectLand(long unionID, Vector3 pos, int width, int height)
    {
        var center = LandCell.At(pos);
        return grid.IsConnectLand(unionID, center, LandArea.Around(center, width, height));
    }

    /// <summary>Whether effective land of the alliance borders on the land at this position. Only searches the given area.</summary>
    /// <param name="width">In thousandths of a unit, like the height.</param>
    public bool IsBorder(long unionID, Vector3 pos, int width, int height)
    {
        var center = LandCell.At(pos);
        return grid.IsBorder(unionID, center, LandArea.Around(center, width, height));
    }

    /// <summary>Shows the land that a new building would claim.</summary>
    /// <param name="x">In world units, like y.</param>
    /// <param name="width">In thousandths of a unit, like the height.</param>
    public void SettingUp(int x, int y, int width, int height, Color color)
    {
        var area = LandArea.Around(CellAt(x, y), width, height);
        if (preview?.Shows(BoundsOf(area), color) == true) return;

        CompletedSetup();
        preview = TerritoryLine.Frame(Node, BoundsOf(area), color);
    }

    /// <summary>Draws a border around an area without claiming it. The caller must destroy the border.</summary>
    public TerritoryLine CreateFrame(Rect area, Color color) => TerritoryLine.Frame(Node, area, color);

    /// <summary>Hides the preview of a building's land, after it has been built or cancelled.</summary>
    public void CompletedSetup()
    {
        preview?.Destroy();
        preview = null;
    }

    /// <summary>Draws the border of an area that alliances fight over. All values are in thousandths of a unit. Not used.</summary>
    public void DrawUnionBattleLine(int x, int y, int width, int height, Color color)
    {
        const float turn = 26;
        var place = CellAt(x / 1000, y / 1000).Corner;
        var line = TerritoryLine.Frame(Node, BoundsOf(LandArea.Around(default, width, height)), color);
        line.Place(place.OnGround, turn);
        battleLines.Add(line);
    }

    public void ClearUnionBattleLine()
    {
        battleLines.ForEach(line => line.Destroy());
        battleLines.Clear();
    }

    /// <summary>Removes all claims with their borders, and the preview. The alliances keep their colours.</summary>
    public void ClearAll()
    {
        allTerritoryList.Clear();
        needsCalculation = false;
        calculation = null;
        grid = TerritoryGrid.Empty;
        lines.Clear();
        CompletedSetup();
    }

    /// <summary>Blocks until the current calculation has finished.</summary>
    public void WaitForCalculation() => calculation?.Wait();

    public override void Unload()
    {
        ClearAll();
        ClearUnionBattleLine();
    }

    public override void Update()
    {
        if (!LayerEnable) return;

        if (calculation is { IsCompleted: true } done)
        {
            calculation = null;
            (grid, var borders) = done.GetAwaiter().GetResult();
            lines.Show(borders);
        }

        lines.DrawNext(Node);
        if (needsCalculation && calculation == null && lines.IsComplete) StartCalculation();
    }

    static Rect BoundsOf(LandArea area) => Rect.Between(area.First.Corner, area.End.Corner);

    static LandCell CellAt(int x, int y) => new(x / LandCell.Size, y / LandCell.Size);

    Territory? OwnerAt(Vector3 pos) => grid.OwnerOf(LandCell.At(pos));

    void StartCalculation()
    {
        needsCalculation = false;
        Territory[] claims = [.. allTerritoryList.Values];
        int side = Side;
        calculation = Task.Run(() =>
        {
            var result = new TerritoryGrid(claims, side);
            return (result, TerritoryBorders.Trace(claims, result, side));
        });
    }
}
