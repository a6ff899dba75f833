namespace UI;

/// <summary>The player's technologies in rows of three, at the positions from the table. The castle isn't included.</summary>
[Popup("Skill/UITech")]
public sealed class UITech : BasePopupLayer
{
    const int TechsPerRow = 3;

    [PopupField("Root/TechGrid")] SkelnLoopListView techGrid;

    public override bool PopBackEnabled => true;

    static Dictionary<int, TechData> Techs => SkillGameData.I.MTechs;

    /// <summary>Path of a technology's node in this window.</summary>
    public static string PathOf(int type)
    {
        var place = PositionOf(Techs[type]);
        return $"Root/TechGrid/Viewport/Content/techs_{place.Row}/{place.Slot}/tech_{type}";
    }

    protected override void OnOpenStart()
    {
        var shown = Techs.Values.Where(tech => tech.Type != TechType.Castle && PositionOf(tech).Slot is >= 0 and < TechsPerRow).ToList();
        var rows = shown.ToLookup(tech => PositionOf(tech).Row);
        var connectors = shown.SelectMany(ConnectorsTo).ToList();
        int slots = shown.Max(tech => (int?)PositionOf(tech).Slot + 1) ?? 0;
        int count = shown.Max(tech => (int?)PositionOf(tech).Row + 1) ?? 0;
        techGrid.SetRows(count, (row, index) => row.Get<UITechLineItem>().InitData(index, rows[index], connectors, slots));
    }

    /// <summary>Connectors that lead to this technology from those in earlier rows that it depends on.</summary>
    static IEnumerable<TechLineCorner.LineDrawPoint> ConnectorsTo(TechData tech) =>
        from id in tech.AllConfigs.GetValueOrDefault(1)?.TechCondition ?? []
        let needed = Techs.GetValueOrDefault(CH<CR8Tech>.I(id)?.Type ?? 0)
        where needed != null && needed.Type != TechType.Castle && PositionOf(needed).Row < PositionOf(tech).Row
        select new TechLineCorner.LineDrawPoint(PositionOf(needed), PositionOf(tech), id);

    internal static TechPosition PositionOf(TechData tech) =>
        (tech.MConfig ?? tech.MaxConfig)?.Position is [var row, var slot, ..] ? new(row, slot) : new(-1, -1);
}

/// <summary>A row of the tree.</summary>
public sealed class UITechLineItem : Component
{
    public TechItem[] techItems = [];

    /// <summary>Parts of the connectors below each technology.</summary>
    public TechLineCorner[] lineCorners = [];

    int curIndex;
    IReadOnlyList<TechLineCorner.LineDrawPoint> drawPoints = [];

    /// <param name="slots">Number of slots in each row of the tree, including empty ones.</param>
    public void InitData(int row, IEnumerable<TechData> techs, IReadOnlyList<TechLineCorner.LineDrawPoint> connectors, int slots)
    {
        curIndex = row;
        drawPoints = connectors;
        foreach (var (slot, item) in techItems.Index()) item.SceneObject.Parent!.Active = slot < slots;
        SceneObject.Name = $"techs_{row}";
        foreach (var item in techItems) item.SceneObject.Active = false;
        foreach (var tech in techs) techItems[UITech.PositionOf(tech).Slot].InitData(tech);
        DrawLine();
    }

    protected override void OnEnable() => EventMgr.RegisterEvent(TEventType.RefreshTech, DrawLine, this);

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    void DrawLine()
    {
        var slots = Enumerable.Range(0, lineCorners.Length).Select(SidesOf).ToArray();
        foreach (var (i, corner) in lineCorners.Index())
        {
            bool isPreviousLit = i > 0 && IsLit(i - 1);
            bool isNextLit = i + 1 < slots.Length && IsLit(i + 1);
            corner.InitData(slots[i].Keys, IsLit(i), isPreviousLit, isNextLit);
        }

        bool IsLit(int slot) => !slots[slot].ContainsValue(false);
    }

    /// <summary>Connected sides of a slot. A side is lit if any of its connectors is.</summary>
    Dictionary<TechSide, bool> SidesOf(int slot)
    {
        Dictionary<TechSide, bool> sides = [];
        foreach (var connector in drawPoints)
        {
            foreach (var side in connector.GetLineCorner(new(curIndex, slot)))
                sides[side] = sides.GetValueOrDefault(side) || connector.CanWhite();
        }

        return sides;
    }
}
