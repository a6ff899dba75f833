using Game.Data;
using Game.Utils;
using UI.TroopPopup;

namespace UI;

public sealed class UIReconData : PopupData
{
    public ScoutInfo _scoutInfo = null!;

    /// <summary>What was scouted; 0 if that isn't on the map.</summary>
    public long _entityID;
}

/// <summary>What a scout has seen in a city: who defends it, and what could be taken.</summary>
[Popup("Map/UIInvestigationResults_New")]
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UIInvestigationResults : BasePopup
{
    const string Content = "Root/Content/", Owner = Content + "PlayerInfo/", List = Content + "ScrollView/Viewport/Content/";

    [PopupField(Owner + "Head_q5")] SceneObject head;
    [PopupField(Owner + "Level")] SceneObject level;
    [PopupField(Owner + "NameTitle/Title")] Text tag;
    [PopupField(Owner + "NameTitle/Title/Name")] Text ownerName;
    [PopupField(Owner + "Content/AllianceText")] Text alliance;
    [PopupField(Owner + "Coordinate/Text")] Text place;
    [PopupField(Content + "Text")] Text age;
    [PopupField(List + "DefensiveForce")] UIGrid defenders;
    [PopupField(List + "DefeatResources")] UIGrid spoils;
    [PopupField(List + "Title1")] SceneObject defenceTitle;
    [PopupField(List + "Title2")] SceneObject spoilsTitle;

    UIReconData Recon => (UIReconData)Data!;

    public static void Show(ScoutInfo report) =>
        PopupManager.I.ShowPanel<UIInvestigationResults>(new UIReconData { _scoutInfo = report, _entityID = report.targetId });

    protected override void OnDataReady()
    {
        SceneObject.Child(Content + "Title/CloseBtn").OnClick(() => Close());
        Bind("btn_scout", (int)MetaConfig.SpyCostEnergy[0].Val, () => LRecon.I.LaunchScout(Recon._entityID, force: true));
        Bind("btn_attack", MarchUtils.GetActionValue(Recon._entityID, MarchAct.MarchActAttack), () => new AttackCommand(Recon._entityID).OnCall());

        var report = Recon._scoutInfo;
        int cityLevel = LMapEntityManager.I.GetEntityInfo(Recon._entityID)?.PlayerCity?.level ?? 0;
        UIHelper.SetHead(head, report.icon?.cfgID ?? 0);
        level.Active = cityLevel > 0;
        level.AllBelow<Text>(inactive: true).First().Value = LocalizationMgr.Format("ui_soldier_text_level", cityLevel);
        tag.Value = report.unionNickname == "" ? "" : $"[{report.unionNickname}]";
        ownerName.Value = report.name;
        alliance.Value = report.unionNickname == "" ? "-" : report.unionNickname;
        place.Value = $"X:{report.x / 1000} Y:{report.y / 1000}";
        age.Value = $"{LocalizationMgr.Get("Spy_Info_Timecount")} {ReconUtils.GetReconTimeFormat(report.timestamp)}";
        ShowDefenders(report);
        ShowSpoils(report);
    }

    void ShowDefenders(ScoutInfo report)
    {
        defenceTitle.Get<Text>("Text").Value = LocalizationMgr.Get("Map_Scout_Defence");
        defenceTitle.Get<Text>("Power/PowerText").Value = UIStringUtils.ExchangeValue(report.power, 1);
        defenceTitle.Child("NoTips").Active = report.heroList.Count == 0;
        defenceTitle.Get<Text>("NoTips").Value = LocalizationMgr.Get("Map_Scout_No_Hero");
        defenders.Clear();
        foreach (var group in report.heroList) ShowLineUp(defenders.AddItem(), group);
    }

    /// <summary>By its first hero, in the colour of his kind.</summary>
    void ShowLineUp(SceneObject cell, ScoutHeroList group)
    {
        cell.Get<Text>("Attack/Text").Value = UIStringUtils.ExchangeValue(group.combatPower, 1);
        if (group.heroes is not [var first, ..] || CH<CR8Hero>.I(first.cfgId) is not { } hero) return;

        cell.Get<Image>("HeroImg").Picture = ResourceMgr.LoadSprite($"Art/{hero.BattleIcon}");
        UIHelper.SetImage(cell.Get<Image>("HighLight"), HeroUtils.GetHightLightByType((HeroType)hero.HeroType), "Common");
        cell.OnClick(() =>
        {
            Close();
            PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = first.cfgId });
        });
    }

    void ShowSpoils(ScoutInfo report)
    {
        spoilsTitle.Get<Text>("Text").Value = LocalizationMgr.Get("Map_Scout_Spoils");
        spoilsTitle.Child("NoTips").Active = report.assets.Count == 0;
        spoilsTitle.Get<Text>("NoTips").Value = LocalizationMgr.Get("Map_Scout_No_Gold");
        spoils.Clear();
        foreach (var asset in report.assets) UIItemUtils.SetSingleReward(spoils.AddItem(), asset);
    }

    void Bind(string button, int cost, Action action)
    {
        var node = SceneObject.Child($"{Content}ButtonGroup/{button}");
        node.Child("Diamond").Active = cost > 0;
        node.Get<Text>("Diamond/curr/sp/lmt").Value = $"-{cost}";
        node.OnClick(() =>
        {
            action();
            Close();
        });
    }
}
