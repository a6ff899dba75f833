using BuildingItem = UI.UIEra_TechWidget.BuildingItem;

namespace UI;

/// <summary>Templates for a tree's connectors: up, right and left. The last one only provides the height of a row.</summary>
public sealed record Lines(RectTransform line_d_u, RectTransform line_l_r, RectTransform line_r_l, RectTransform line_bg);

/// <summary>
/// Tree of an era's technologies, which are in every other row of a grid. Connectors lead from each technology up to those that it depends
/// on.
/// </summary>
public sealed class TechPanel : SessionIns<TechPanel>
{
    /// <summary>Width of a cell in UI units.</summary>
    const int cellWidth = 216;

    /// <summary>Margin above the tree in UI units.</summary>
    const int offY = 110;

    /// <summary>Height of the margins above and below the tree together, in UI units.</summary>
    const int margins = 170;

    /// <summary>The tiles of the technologies.</summary>
    readonly List<BuildingItem> data = [];

    /// <summary>Position of each technology.</summary>
    readonly Dictionary<int, TechNode> dic = [];

    /// <summary>Connectors that start at each technology.</summary>
    readonly List<List<TechLine>> connectors = [];

    readonly List<(SceneObject Prototype, SceneObject Copy)> inUse = [], spare = [];

    SceneObject goRoot = null!;
    Lines linePrototypes = null!;
    int rowHeight;

    /// <summary>Whether the technologies required for the first level have been researched. Always true in the top row.</summary>
    public static bool IsActiveTech(int techType) => CH<CBuildSeat>.I(techType)?.Seat == 1 || Prerequisites(techType).All(isActiveById);

    /// <summary>Whether the player has reached the level with the given row id.</summary>
    public static bool isActiveById(int techId) => CH<CR8Tech>.I(techId) is { } row && Research.Of(row.Type).CurLevel >= row.Level;

    /// <summary>
    /// Path of a connector: straight up to the row below the prerequisite, then horizontally, then into it. Empty if the prerequisite isn't
    /// in an earlier row.
    /// </summary>
    public static List<TechNode> FindPath(TechNode st, TechNode ed)
    {
        if (ed.row > st.row - 2) return [];

        List<TechNode> path = [st];
        while (path[^1].row > ed.row + 1) path.Add(st with { row = path[^1].row - 1 });
        while (path[^1].cell != ed.cell)
            path.Add(path[^1] with { cell = path[^1].cell + Math.Sign(ed.cell - st.cell) });
        return [.. path, ed];
    }

    /// <summary>Builds an era's tree below the root, and adjusts the root's height.</summary>
    public void Init(SceneObject root, int curEra, Lines line, SceneObject buildingItemBase)
    {
        Clean();
        goRoot = root;
        linePrototypes = line;
        rowHeight = (int)line.line_bg.Size.Y;

        var seats = BuildSeatData.I.GetBuildSeatTechByType(curEra) ?? [];
        root.RectTransform.Size = root.RectTransform.Size with { Y = rowHeight * (2 * seats.Count - 1) + margins };
        for (int seat = 1; seats.TryGetValue(seat, out var rows); seat++)
        {
            foreach (var row in rows) AddTile(row, buildingItemBase);
        }

        foreach (int type in dic.Keys)
            connectors.Add([.. Prerequisites(type).Select(id => SetLine(type, id)).OfType<TechLine>()]);
        UpdateAll();
    }

    /// <summary>Returns all nodes to the pool, to be reused for the next tree.</summary>
    public void Clean()
    {
        foreach (var (_, copy) in inUse) copy.Alive?.Active = false;
        spare.AddRange(inUse);
        spare.RemoveAll(entry => entry.Copy == null);
        inUse.Clear();
        data.Clear();
        dic.Clear();
        connectors.Clear();
    }

    public void UpdateAll()
    {
        connectors.ForEach(UpdateLines);
        data.ForEach(tile => tile.Refresh());
    }

    public void UpdateTime() => data.ForEach(tile => tile.UpdateTime());

    static IEnumerable<int> Prerequisites(int techType) => Research.Of(techType).GetCfg(0)?.TechCondition ?? [];

    /// <summary>
    /// Greys out connectors whose prerequisite isn't met. Their common first segment stays grey until all prerequisites are met.
    /// </summary>
    static void UpdateLines(List<TechLine> lines)
    {
        bool areAllMet = lines.TrueForAll(line => isActiveById(line.eid));
        foreach (var line in lines)
        {
            foreach (var piece in line.list_Rt) piece.setGrey(!isActiveById(line.eid));
            line.list_Rt[0].setGrey(!areAllMet);
        }
    }

    void AddTile(CBuildSeat row, SceneObject prototype)
    {
        var node = new TechNode(2 * (row.Seat - 1), row.Sort - 1);
        dic[row.Id] = node;
        var tile = Place(prototype, node);
        tile.Name = $"BuildItem_{row.Seat - 1}";
        data.Add(new BuildingItem(tile, row.Id));
    }

    TechLine? SetLine(int type, int neededRow)
    {
        if (CH<CR8Tech>.I(neededRow) is not { } needed || !dic.TryGetValue(needed.Type, out var end))
            return null;

        var path = FindPath(dic[type], end);
        return path is [] ? null : new TechLine(neededRow, [.. path.Zip(path.Skip(1), DrawLine)]);
    }

    UIEraTechLine DrawLine(TechNode a, TechNode b)
    {
        var prototype = b.row != a.row ? linePrototypes.line_d_u
            : b.cell < a.cell ? linePrototypes.line_r_l
            : linePrototypes.line_l_r;
        var piece = Place(prototype.SceneObject, a);
        piece.SiblingIndex = 0;
        return piece.Get<UIEraTechLine>();
    }

    SceneObject Place(SceneObject prototype, TechNode node)
    {
        int index = spare.FindIndex(entry => entry.Prototype == prototype);
        var copy = index < 0 ? prototype.Clone(goRoot) : spare[index].Copy;
        if (index >= 0) spare.RemoveAt(index);
        inUse.Add((prototype, copy));
        copy.Active = true;

        int x = node.cell * cellWidth + cellWidth / 2;
        int y = -node.row * rowHeight - rowHeight / 2 - offY;
        copy.RectTransform.AnchoredPosition = new(x, y);
        return copy;
    }

    /// <param name="eid">Row id of the required level.</param>
    sealed record TechLine(int eid, List<UIEraTechLine> list_Rt);
}

/// <summary>A place in the grid of a tree, counted from the top left.</summary>
public readonly record struct TechNode(int row, int cell);

/// <summary>A straight segment of a connector.</summary>
public sealed class UIEraTechLine : Component
{
    public SceneObject light, night;

    public void setGrey(bool isGrey)
    {
        light.Active = !isGrey;
        night.Active = isGrey;
    }
}
