using Game.Data;
using UI.TroopPopup;
using UI.Utils;

namespace UI;

/// <summary>The fields that the template of the city windows fills.</summary>
public sealed class UIPlayerSelfCityPopup : Component
{
    public Text TextFight = null!, TextName = null!, TextLevel = null!;
    public Image ImgCountry = null!;
    public Slider Progress = null!;
    public SceneObject GoLines = null!, BtnAdd = null!, BtnEnter = null!;
}

/// <summary>A city on the map: whose it is, how strong, and what can be done about it.</summary>
public abstract class UICityPopup : UIPopMovingBase
{
    protected const string Detail = "centre_other/animation/ContentDetail/", Buttons = Detail + "Button/Button/";

    /// <summary>Blows that walls can take.</summary>
    const int MostArmor = 5;

    [PopupField("")] protected UIPlayerSelfCityPopup header;
    [PopupField(Detail + "BG/TitleBar/Title")] protected Text title;
    [PopupField(Detail + "Info/HeadIcon/Head_q5")] protected SceneObject head;
    [PopupField(Detail + "Info/TxtName")] protected Text ownerName;
    [PopupField(Detail + "Info/Grid/List1")] SceneObject levelLine;
    [PopupField(Detail + "Info/Grid/List2/TxtName")] Text placeCaption;
    [PopupField(Detail + "Info/Grid/List3")] SceneObject allianceLine;
    [PopupField(Detail + "Info/BGCoordinate/TxtCoordinate")] Text coordinates;

    public override string assetPath => "Map/ui4104MyCity_New";

    protected MapCityInfo? City => Entity?.PlayerCity;

    protected abstract string AllianceName { get; }

    protected override void OnLoad()
    {
        sceneObject!.Child(Detail + "BG/TitleBar/CloseBtn").OnClick(CloseSelf);
        sceneObject.Child(Detail + "Grid").Active = false;
    }

    protected override void OnShown()
    {
        if (Entity is not { } city)
        {
            CloseSelf();
            return;
        }

        levelLine.Get<Text>("TxtName").Value = LocalizationMgr.Get("Quest_Name_PassLevel");
        placeCaption.Value = LocalizationMgr.Get("Castle_Info_Location");
        coordinates.Value = $"x:{(int)city.Position.X} y:{(int)city.Position.Z}";
        allianceLine.Get<Text>("TxtName").Value = LocalizationMgr.Get("UI_Button_Alliance");
        Refresh();
    }

    protected override void RegisterEvent()
    {
        RegisterEvent(TEventType.EntityUpdate, (EntityInfo entity) =>
        {
            if (entity.ID == EntityId) Refresh();
        });
        RegisterEvent(TEventType.EntityDelete, (List<long> ids) =>
        {
            if (ids.Contains(EntityId)) CloseSelf();
        });
    }

    public override void Refresh()
    {
        if (City is not { } city) return;

        int level = Entity!.IsPlayerSelfOwned ? LPlayer.I.GetMainCityLevel() : city.level;
        header.TextLevel.Value = LocalizationMgr.Format("ui_soldier_text_level", level);
        levelLine.Get<Text>("TxtNum").Value = $"{level}";
        allianceLine.Get<Text>("TxtNum").Value = AllianceName;
        UIHelper.FillList(header.GoLines, MostArmor - 1);
        header.Progress.Max = MostArmor;
        header.Progress.Value = city.armor;
        ShowNation(Entity?.owner?.nationalFlag ?? 0);
    }

    protected void ShowGroup(string name)
    {
        foreach (string group in (ReadOnlySpan<string>)["Cont0", "Cont1", "Cont2"]) sceneObject!.Child(Buttons + group).Active = group == name;
    }

    void ShowNation(int flag)
    {
        var row = CH<CNationFlag>.I(flag);
        header.ImgCountry.SceneObject.Active = row != null;
        if (row != null) UIHelper.SetImage(header.ImgCountry, row.DisplayKey, "Flag");
    }
}

/// <summary>The player's own city.</summary>
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UIPlayerSelfCity : UICityPopup
{
    protected override string AllianceName =>
        LPlayer.I.UnionID == 0 ? "-" : UIHelper.FormatAllianceNickName(LAllianceMgr.I.GetUnionName(), LAllianceMgr.I.GetUnionNickName());

    protected override void OnLoad()
    {
        base.OnLoad();
        ShowGroup("Cont2");
        header.BtnAdd.Active = header.BtnEnter.Active = false;
        foreach (string node in (ReadOnlySpan<string>)["Info/Chat", "RightTopBtns/OtherCity", "RightTopBtns/MyCity"]) sceneObject!.Child(Detail + node).Active = false;

        Bind("BtnSkin", () => ShopSkinMgr.I.OpenShopSkinPanel(ShopSkinEnum.externalEraSkin, 0));
        Bind("BtnProtect", () => PopupManager.I.ShowPanel<UIPlayerCityBuff>());
        UIHelper.SetButtonText(sceneObject!.Child(Buttons + "Cont2/BtnProtect"), LocalizationMgr.Get("Rally_Function_Des"));
        head.GetOrAdd<SelfHeadIconCompent>();
        head.OnClick(() => PopupManager.I.ShowLayer<UIPlayerMain>());
    }

    public override void Refresh()
    {
        base.Refresh();
        title.Value = LocalizationMgr.Get("Castle_Nameboard_Mine");
        ownerName.Value = LPlayer.I.PlayerName;
        header.TextFight.Value = UIStringUtils.ExchangeValue(LPlayer.I.TotalPower, 1);
    }

    void Bind(string button, Action action) => sceneObject!.Child($"{Buttons}Cont2/{button}").OnClick(() =>
    {
        CloseSelf();
        action();
    });
}

/// <summary>Somebody else's city: help an ally, scout or attack a stranger.</summary>
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UIPlayerOtherCityPopup : UICityPopup
{
    UnifyPlayerInfo? m_PlayerInfo;

    protected override string AllianceName => Entity?.owner?.unionNickName is { Length: > 0 } tag
        ? UIHelper.FormatAllianceNickName(m_PlayerInfo?.unionName ?? "", tag)
        : "-";

    long OwnerId => Entity?.owner?.ID ?? 0;

    protected override void OnLoad()
    {
        base.OnLoad();
        header.BtnAdd.Active = false;
        ownerName.SceneObject.Active = false;
        sceneObject!.Child(Detail + "RightTopBtns").Active = false;
        head.OnClick(ShowProfile);
        sceneObject.Child(Detail + "Info/Chat").OnClick(Chat);

        const string hostile = Buttons + "Cont1/";
        sceneObject.Child(hostile + "BtnMail").OnClick(ShowProfile);
        sceneObject.Child(hostile + "BtnMass").Active = false;
        Bind(hostile + "BtnHelp", "MAP_scout_cap", (int)MetaConfig.SpyCostEnergy[0].Val, Scout);
        Bind(hostile + "BtnReinforce", "MAP_attack_cap", MarchUtils.GetActionValue(EntityId, MarchAct.MarchActAttack), () => new AttackCommand(EntityId).OnCall());
        Bind(Buttons + "Cont0/BtnReinforce", "Rally_Assistance_Btn", 0, () =>
            UIMainPopup.I?.StartDispatchTroop(new MarchArgs { targetId = EntityId, act = MarchAct.MarchActReinforce }));
    }

    protected override void OnShown()
    {
        m_PlayerInfo = null;
        base.OnShown();
        ShowGroup(Entity is { IsAlly: true } ? "Cont0" : "Cont1");
        LPlayer.I.TargetPlayerBaseReq(OwnerId, forceUpdate: true, isPreUseCache: true);
    }

    protected override void RegisterEvent()
    {
        base.RegisterEvent();
        RegisterEvent(TEventType.PlayerTargetPlayerBase, (UnifyPlayerInfo info) =>
        {
            if (info.ID != OwnerId) return;

            m_PlayerInfo = info;
            Refresh();
        });
    }

    public override void Refresh()
    {
        base.Refresh();
        if (Entity is not { } city) return;

        title.Value = LocalizationMgr.Format("MAIL_mail_city_name", city.GetOwnerName());
        UIHelper.SetHead(head, city.owner?.icon?.cfgID ?? 0);
        header.TextFight.Value = UIStringUtils.ExchangeValue(m_PlayerInfo?.powers.Sum(power => power.val) ?? 0, 1);
    }

    void Bind(string button, string key, int cost, Action action)
    {
        var node = sceneObject!.Child(button);
        UIHelper.SetButtonText(node, LocalizationMgr.Get(key));
        node.Child("Physical").Active = cost > 0;
        node.Get<Text>("Physical/Text").Value = $"-{cost}";
        node.OnClick(() =>
        {
            action();
            CloseSelf();
        });
    }

    /// <summary>A fresh report is shown again, for free.</summary>
    void Scout()
    {
        if (ReconGameData.I.CheckCanRecon(EntityId, out var report))
            LRecon.I.LaunchScout(EntityId, force: false);
        else
            UIInvestigationResults.Show(report!);
    }

    void ShowProfile() => PopupManager.I.ShowLayer<UIOtherPlayerData>(new UIOtherPlayerIdData { PlayerID = OwnerId });

    void Chat()
    {
        if (m_PlayerInfo is { } owner && UIChat.StartChatWithSomeone(owner)) CloseSelf();
    }
}
