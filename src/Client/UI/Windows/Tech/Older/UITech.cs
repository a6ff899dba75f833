namespace UI;

/// <summary>The player's technologies in rows of three, where the table places them. The castle isn't among them.</summary>
[Popup("Skill/UITech")]
public sealed class UITech : BasePopupLayer
{
    const int TechsInRow = 3;

    [PopupField("Root/TechGrid")] SkelnLoopListView techGrid;

    public override bool PopBackEnabled => true;

    static Dictionary<int, TechData> Techs => SkillGameData.I.MTechs;

    /// <summary>Where a guide finds a technology.</summary>
    public static string PathOf(int type) =>
        $"Root/TechGrid/Viewport/Content/techs_{PlaceOf(Techs[type]).Row}/{PlaceOf(Techs[type]).Slot}/tech_{type}";

    protected override void OnOpenStart()
    {
        var rows = Techs.Values.Where(tech => tech.Type != TechType.Castle && PlaceOf(tech).Slot is >= 0 and < TechsInRow)
            .ToLookup(tech => PlaceOf(tech).Row);
        var lines = rows.SelectMany(row => row).SelectMany(ConnectorsTo).ToList();
        int slots = rows.SelectMany(row => row).Max(tech => (int?)PlaceOf(tech).Slot + 1) ?? 0;
        techGrid.SetRows(rows.Max(row => (int?)row.Key + 1)
            ?? 0, (row, index) => row.Get<UITechLineItem>().InitData(index, rows[index], lines, slots));
    }

    /// <summary>The lines that lead here from the earlier technologies on which this one builds.</summary>
    static IEnumerable<TechLineCorner.LineDrawPoint> ConnectorsTo(TechData tech) =>
        from id in tech.AllConfigs.GetValueOrDefault(1)?.TechCondition ?? []
        let needed = Techs.GetValueOrDefault(CH<CR8Tech>.I(id)?.Type ?? 0)
        where needed != null && needed.Type != TechType.Castle && PlaceOf(needed).Row < PlaceOf(tech).Row
        select new TechLineCorner.LineDrawPoint(PlaceOf(needed), PlaceOf(tech), id);

    internal static TechPlace PlaceOf(TechData tech) =>
        (tech.MConfig ?? tech.MaxConfig)?.Position is [var row, var slot, ..] ? new(row, slot) : new(-1, -1);
}

/// <summary>A row of the tree.</summary>
public sealed class UITechLineItem : Component
{
    public TechItem[] techItems = [];

    /// <summary>Under each technology.</summary>
    public TechLineCorner[] lineCorners = [];

    int curIndex;
    IReadOnlyList<TechLineCorner.LineDrawPoint> drawPoints = [];

    /// <param name="slots">How many each row of the tree has, also where it is empty.</param>
    public void InitData(int row, IEnumerable<TechData> techs, IReadOnlyList<TechLineCorner.LineDrawPoint> drawPoints, int slots)
    {
        curIndex = row;
        this.drawPoints = drawPoints;
        foreach (var (slot, item) in techItems.Index()) item.SceneObject.Parent!.Active = slot < slots;
        SceneObject.Name = $"techs_{row}";
        foreach (var item in techItems) item.SceneObject.Active = false;
        foreach (var tech in techs) techItems[UITech.PlaceOf(tech).Slot].InitData(tech);
        DrawLine();
    }

    protected override void OnEnable() => EventMgr.RegisterEvent(TEventType.RefreshTech, DrawLine, this);

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    void DrawLine()
    {
        var slots = Enumerable.Range(0, lineCorners.Length).Select(SidesOf).ToArray();
        foreach (var (i, corner) in lineCorners.Index())
            corner.InitData(slots[i].Keys, IsLit(i), preWhite: i > 0 && IsLit(i - 1), nextWhite: i + 1 < slots.Length && IsLit(i + 1));

        bool IsLit(int slot) => !slots[slot].ContainsValue(false);
    }

    /// <summary>The joined sides of a slot. One is lit as soon as one of its connectors is.</summary>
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

/// <summary>One technology in the tree: how far it is, and how much of the next level's price the player has.</summary>
public sealed class TechItem : Component
{
    public Text _levelTxt = null!, _name = null!, _currItemTxt = null!;
    public Image _image = null!;
    public Slider _slider = null!;
    public SceneObject _arrow = null!, lockGa = null!, maxLevelObj = null!;

    /// <summary>Shakes the lock as soon as the first level can be paid.</summary>
    public Animation _lockedAnim = null!;

    TechData? techData;

    public void InitData(TechData tech)
    {
        techData = tech;
        SceneObject.Name = $"tech_{tech.Type}";
        SceneObject.Active = true;
        Refresh();
    }

    protected override void OnStart() =>
        SceneObject.OnClick(() => PopupManager.I.ShowPanel<UITechDetail>(new UITechDetailData { Type = techData!.Type }));

    protected override void OnEnable()
    {
        EventMgr.RegisterEvent(TEventType.RefreshTech, Refresh, this);
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, Refresh, this);
    }

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    void Refresh()
    {
        if (techData is not { } tech || (tech.MConfig ?? tech.MaxConfig) is not { } row) return;

        UIHelper.SetImage(_image, row.Icon, "BuildingTech");
        _name.Value = LocalizationMgr.Get(row.Name);
        _levelTxt.Value = LocalizationMgr.Format("Skill_Info_Level", tech.Level);
        maxLevelObj.Active = tech.MaxLevel;

        // The lock opens with the first level.
        var cost = tech.UpgradeCost.FirstOrDefault();
        bool waitsForFirst = tech.Level == 0 && cost != null;
        lockGa.Active = tech.IsLocked || waitsForFirst;
        _lockedAnim.Play(waitsForFirst && PlayerAssetsMgr.I.HaveAssets(tech.UpgradeCost) == "" ? "shake" : "rest");

        bool isRising = cost is { Val: > 0 } && !lockGa.Active && !tech.MaxLevel;
        long owned = isRising ? PlayerAssetsMgr.I.GetAssetCountByTypID(cost!.Typ, cost.Id) : 0;
        float share = isRising ? (float)owned / cost!.Val : 0;
        _slider.SceneObject.Active = isRising;
        _currItemTxt.Value = isRising ? $"{UIStringUtils.ExchangeValue(owned)}/{UIStringUtils.ExchangeValue(cost!.Val)}" : "";
        _slider.Value = Math.Min(1, share);
        _arrow.Active = share >= 1;
    }
}
