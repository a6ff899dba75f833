namespace Skeln.Map;

/// <summary>
/// The land of the alliances. Claims come in one by one; whose the land is then, and where its borders run, is worked out on another thread
/// from a copy of them. Questions are answered by the last result.
/// </summary>
public sealed class MapLayerTerritory(string name, SceneObject layerRootNode) : MapLayer(name, layerRootNode)
{
    readonly Dictionary<(long Alliance, LandCell Center, bool IsTemp), Territory> allTerritoryList = [];
    readonly TerritoryLines lines = new();
    readonly List<TerritoryLine> battleLines = [];

    Task<(TerritoryGrid, List<TerritoryBorder>)>? calculation;
    TerritoryGrid grid = TerritoryGrid.Empty;
    TerritoryLine? preview;
    bool needCalculate;

    /// <summary>Each border that is seen.</summary>
    public IReadOnlyCollection<string> Lines => lines.Names;

    /// <summary>Whether all claims are worked in and drawn.</summary>
    public bool IsSettled => !needCalculate && calculation == null && lines.IsComplete;

    /// <summary>The length of the map's side, in cells.</summary>
    static int Side => (int)MathF.Ceiling(MapMgr.GetMapSize().X / LandCell.Size);

    /// <summary>Sets the colour of an alliance's borders. One that is known already stays, unless it is forced.</summary>
    public void SubmitGroup(long groupID, Color color, bool forceUpdate = false)
    {
        if (!forceUpdate && lines.HasColor(groupID)) return;

        lines.SetColor(groupID, color);
        needCalculate = true;
    }

    /// <summary>Claims the land around a building for an alliance, in place of its earlier claim on the same cell.</summary>
    /// <param name="x">In units of the world, as y is.</param>
    /// <param name="width">In thousandths of a unit, as the height is.</param>
    /// <param name="createTime">0 while the building isn't finished.</param>
    /// <param name="isSrc">Land that hangs together with it is the alliance's in full.</param>
    public void SubmitRect(long id, int x, int y, int width, int height, long createTime, bool isSrc, bool isTemp, int type = 1)
    {
        if (width < 1 || height < 1) return;

        var center = CellAt(x, y);
        var area = LandArea.Around(center, width, height);
        allTerritoryList[(id, center, isTemp)] = new(id, center, area, createTime, isSrc, isTemp, (UnionTerritoryType)type);
        needCalculate = true;
    }

    public void RemoveRect(long id, int x, int y, bool isTemp)
    {
        if (allTerritoryList.Remove((id, CellAt(x, y), isTemp))) needCalculate = true;
    }

    /// <summary>The alliance that owns the place, or -1.</summary>
    public long GetTerritoryId(Vector3 pos) => OwnerAt(pos)?.ID ?? -1;

    /// <param name="isEffect">Whether the land there is effective, whoever owns it.</param>
    public bool IsInTerritory(long id, Vector3 pos, out bool isEffect)
    {
        isEffect = grid.IsEffective(LandCell.At(pos));
        return OwnerAt(pos)?.ID == id;
    }

    public bool IsInOtherTerritory(long id, Vector3 pos) => OwnerAt(pos) is { } owner && owner.ID != id;

    /// <summary>False as soon as the building is gone.</summary>
    public bool IsInTerritoryByType(Vector3 pos, int type) =>
        OwnerAt(pos) is { } owner && (int)owner.Type == type && allTerritoryList.ContainsKey((owner.ID, owner.Center, owner.IsTemp));

    /// <summary>Whether a claim there would touch effective land of the alliance.</summary>
    /// <param name="width">In thousandths of a unit, as the height is.</param>
    public bool IsConnectLand(long unionID, Vector3 pos, int width, int height)
    {
        var center = LandCell.At(pos);
        return grid.IsConnectLand(unionID, center, LandArea.Around(center, width, height));
    }

    /// <summary>Whether effective land of the alliance borders on the land there. Only an area around the place is searched.</summary>
    /// <param name="width">In thousandths of a unit, as the height is.</param>
    public bool IsBorder(long unionID, Vector3 pos, int width, int height)
    {
        var center = LandCell.At(pos);
        return grid.IsBorder(unionID, center, LandArea.Around(center, width, height));
    }

    /// <summary>Shows the land that a building would claim.</summary>
    /// <param name="x">In units of the world, as y is.</param>
    /// <param name="width">In thousandths of a unit, as the height is.</param>
    public void SettingUp(int x, int y, int width, int height, Color color)
    {
        var area = LandArea.Around(CellAt(x, y), width, height);
        if (preview?.Shows(BoundsOf(area), color) == true) return;

        CompletedSetup();
        preview = TerritoryLine.Frame(Node, BoundsOf(area), color);
    }

    /// <summary>Draws a border around an area that nobody claims. The caller takes it away.</summary>
    public TerritoryLine CreateFrame(Rect area, Color color) => TerritoryLine.Frame(Node, area, color);

    /// <summary>Hides the land that a building would claim: it stands there now, or was given up.</summary>
    public void CompletedSetup()
    {
        preview?.Destroy();
        preview = null;
    }

    /// <summary>Marks land that alliances fight for. All lengths in thousandths of a unit.</summary>
    public void DrawUnionBattleLine(int x, int y, int width, int height, Color color)
    {
        // The areas stand a little askew on the map.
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

    /// <summary>Forgets all land. The colours stay.</summary>
    public void ClearAll()
    {
        allTerritoryList.Clear();
        needCalculate = false;
        calculation = null;
        grid = TerritoryGrid.Empty;
        lines.Clear();
        CompletedSetup();
    }

    /// <summary>Holds the frame up until the land is worked out, for whoever can't go on without.</summary>
    public void WaitCalculate() => calculation?.Wait();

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
        if (needCalculate && calculation == null && lines.IsComplete) StartCalculate();
    }

    static Rect BoundsOf(LandArea area) => Rect.Between(area.First.Corner, area.End.Corner);

    static LandCell CellAt(int x, int y) => new(x / LandCell.Size, y / LandCell.Size);

    Territory? OwnerAt(Vector3 pos) => grid.OwnerOf(LandCell.At(pos));

    void StartCalculate()
    {
        needCalculate = false;
        Territory[] claims = [.. allTerritoryList.Values];
        int side = Side;
        calculation = Task.Run(() =>
        {
            var result = new TerritoryGrid(claims, side);
            return (result, TerritoryBorders.Trace(claims, result, side));
        });
    }
}
