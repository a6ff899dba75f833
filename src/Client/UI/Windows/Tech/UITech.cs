using Game.Data;

namespace UI;

/// <summary>The player's technologies in rows of three, where the table places them. The castle isn't among them.</summary>
[Popup("Skill/UITech")]
public sealed class UITech : BasePopupLayer
{
    const int TechsInRow = 3;

    [PopupField("Root/TechGrid")] SkelnLoopListView techGrid;

    public override bool PopBackEnabled => true;

    static Dictionary<int, TechData> Techs => GameData.I.SkillData.MTechs;

    /// <summary>Where a guide finds a technology.</summary>
    public static string PathOf(int type) => $"Root/TechGrid/Viewport/Content/techs_{PlaceOf(Techs[type]).Row}/tech_{type}";

    protected override void OnOpenStart()
    {
        var rows = Techs.Values.Where(tech => tech.Type != Cfg.TechType.Castle && PlaceOf(tech).Slot is >= 0 and < TechsInRow)
            .ToLookup(tech => PlaceOf(tech).Row);
        techGrid.SetRows(rows.Max(row => (int?)row.Key + 1) ?? 0, (row, index) => row.Get<UITechLineItem>().InitData(index, rows[index]));
    }

    internal static (int Row, int Slot) PlaceOf(TechData tech) =>
        (tech.MConfig ?? tech.MaxConfig)?.Position is [var row, var slot, ..] ? (row, slot) : (-1, -1);
}

/// <summary>A row of the tree.</summary>
public sealed class UITechLineItem : Component
{
    public TechItem[] techItems = [];

    public void InitData(int row, IEnumerable<TechData> techs)
    {
        SceneObject.Name = $"techs_{row}";
        foreach (var item in techItems) item.SceneObject.Active = false;
        foreach (var tech in techs) techItems[UITech.PlaceOf(tech).Slot].InitData(tech);
    }
}

/// <summary>One technology in the tree: how far it is, and how much of the next level's price the player has.</summary>
public sealed class TechItem : Component
{
    public Text _levelTxt = null!, _name = null!;
    public Image _image = null!;
    public Slider _slider = null!;
    public SceneObject _arrow = null!, lockGa = null!, maxLevelObj = null!;

    TechData? mTechData;

    public void InitData(TechData tech)
    {
        mTechData = tech;
        SceneObject.Name = $"tech_{tech.Type}";
        SceneObject.Active = true;
        Refresh();
    }

    protected override void OnStart() => SceneObject.OnClick(() => PopupManager.I.ShowPanel<UITechDetail>(new UITechDetailData { Type = mTechData!.Type }));

    protected override void OnEnable()
    {
        EventMgr.RegisterEvent(TEventType.RefreshTech, Refresh, this);
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, Refresh, this);
    }

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    void Refresh()
    {
        if (mTechData is not { } tech || (tech.MConfig ?? tech.MaxConfig) is not { } row) return;

        UIHelper.SetImage(_image, row.Icon, "BuildingTech");
        _name.Value = LocalizationMgr.Get(row.Name);
        _levelTxt.Value = LocalizationMgr.Format("Skill_Info_Level", tech.Level);
        lockGa.Active = tech.IsLocked;
        maxLevelObj.Active = tech.MaxLevel;

        var cost = tech.UpgradeCost.FirstOrDefault();
        bool isRising = cost is { Val: > 0 } && !tech.IsLocked && !tech.MaxLevel;
        float share = isRising ? (float)PlayerAssetsMgr.I.GetAssetCountByTypID(cost!.Typ, cost.Id) / cost.Val : 0;
        _slider.SceneObject.Active = isRising;
        _slider.Value = Math.Min(1, share);
        _arrow.Active = share >= 1;
    }
}
