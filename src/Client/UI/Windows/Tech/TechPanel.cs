using BuildingItem = UI.UIEra_TechWidget.BuildingItem;

namespace UI;

/// <summary>The prototypes of a tree's connectors: upward, rightward and leftward. The last gives only the height of a row.</summary>
public sealed record Lines(RectTransform line_d_u, RectTransform line_l_r, RectTransform line_r_l, RectTransform line_bg);

/// <summary>
/// The technologies of one era as a tree. Seats take every other row of a grid; the rows between them carry the connectors
/// from each technology up to those that it builds on.
/// </summary>
public sealed class TechPanel : SessionIns<TechPanel>
{
    /// <summary>The width of a place, in units.</summary>
    const int rowSize = 216;

    /// <summary>The room above the tree, in units.</summary>
    const int offY = 110;

    /// <summary>The room below the tree, in units.</summary>
    const int bottom = 170;

    /// <summary>The tiles in sight.</summary>
    readonly List<BuildingItem> data = [];

    /// <summary>Where each technology sits.</summary>
    readonly Dictionary<int, TechNode> dic = [];

    /// <summary>The connectors that leave each technology.</summary>
    readonly List<List<TechLine>> connectors = [];

    readonly List<(SceneObject Prototype, SceneObject Copy)> inUse = [], spare = [];

    SceneObject goRoot = null!;
    Lines linePrototypes = null!;
    int cellSize;

    /// <summary>Whether the technologies that this one builds on are far enough for its first level.</summary>
    public static bool IsActiveTech(int techType) => CH<CBuildSeat>.I(techType)?.Seat == 1 || Prerequisites(techType).All(isActiveById);

    /// <summary>Whether the player has the level that this row stands for.</summary>
    public static bool isActiveById(int techId) => CH<CR8Tech>.I(techId) is { } row && Research.Of(row.Type).CurLevel >= row.Level;

    /// <summary>
    /// Finds the way of a connector: straight up to the row under the prerequisite, across, and into it. Empty unless that sits on an
    /// earlier seat.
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

    /// <summary>Builds the tree of an era below the root, and makes that as high as the tree.</summary>
    public void Init(SceneObject root, int curEra, Lines line, SceneObject buildingItemBase)
    {
        Clean();
        goRoot = root;
        linePrototypes = line;
        cellSize = (int)line.line_bg.Size.Y;

        var seats = BuildSeatData.I.GetBuildSeatTechByType(curEra) ?? [];
        root.RectTransform.Size = root.RectTransform.Size with { Y = cellSize * (2 * seats.Count - 1) + bottom };
        for (int seat = 1; seats.TryGetValue(seat, out var rows); seat++)
        {
            foreach (var row in rows) AddTile(row, buildingItemBase);
        }

        foreach (int type in dic.Keys)
            connectors.Add([.. Prerequisites(type).Select(id => SetLine(type, id)).OfType<TechLine>()]);
        UpdateAll();
    }

    /// <summary>Keeps tiles and connectors for the next tree.</summary>
    public void Clean()
    {
        foreach (var (_, copy) in inUse) copy.Alive?.Active = false;
        spare.AddRange(inUse);
        spare.RemoveAll(kept => kept.Copy == null);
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

    /// <summary>Greys the connectors whose prerequisite isn't met. The stub that all of them share stays grey until every one is.</summary>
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
        int kept = spare.FindIndex(entry => entry.Prototype == prototype);
        var copy = kept < 0 ? prototype.Clone(goRoot) : spare[kept].Copy;
        if (kept >= 0) spare.RemoveAt(kept);
        inUse.Add((prototype, copy));
        copy.Active = true;

        int x = node.cell * rowSize + rowSize / 2;
        int y = -node.row * cellSize - cellSize / 2 - offY;
        copy.RectTransform.AnchoredPosition = new(x, y);
        return copy;
    }

    /// <param name="eid">The row of the level that must be reached.</param>
    sealed record TechLine(int eid, List<UIEraTechLine> list_Rt);
}

/// <summary>A place in the grid of a tree, counted from the top left.</summary>
public readonly record struct TechNode(int row, int cell);

/// <summary>One straight piece of a connector.</summary>
public sealed class UIEraTechLine : Component
{
    public SceneObject light, night;

    public void setGrey(bool isGrey)
    {
        light.Active = !isGrey;
        night.Active = isGrey;
    }
}
