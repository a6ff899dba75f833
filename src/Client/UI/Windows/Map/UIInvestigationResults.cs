namespace UI;

public sealed class UIReconData : PopupData
{
    public required ScoutInfo _scoutInfo;
}

/// <summary>A scout's report about a city or a line-up: its defenders, and the resources that could be plundered.</summary>
[Popup("Map/UIInvestigationResults_New")]
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
public sealed class UIInvestigationResults : BasePopup
{
    const string Content = "Root/Content/";
    const string Owner = Content + "PlayerInfo/";
    const string List = Content + "ScrollView/Viewport/Content/";

    [PopupField(Owner + "Head_q5")] PlayerIconWidget head;
    [PopupField(Owner + "Head_q5/Flag")] Image nation;
    [PopupField(Owner + "Level")] SceneObject level;
    [PopupField(Owner + "Level/Text")] Text levelText;
    [PopupField(Owner + "NameTitle/Title")] Text tag;
    [PopupField(Owner + "NameTitle/Title/Name")] Text ownerName;
    [PopupField(Owner + "Content/AllianceText")] Text alliance;
    [PopupField(Owner + "Coordinate/Text")] PosText place;
    [PopupField(Content + "Text")] Text age;
    [PopupField(List + "DefensiveForce")] UIGrid defenders;
    [PopupField(List + "DefensiveForce/ItemEmpty")] SceneObject nobody;
    [PopupField(List + "DefeatResources")] UIGrid spoils;
    [PopupField(List + "Title1")] SceneObject defenceTitle;
    [PopupField(List + "Title2")] SceneObject spoilsTitle;

    ScoutInfo report = null!;

    MapCityInfo? City => LMapEntityManager.I.GetEntityInfo(report.targetId)?.PlayerCity;

    /// <summary>Whether the target is a line-up on the map. A target that is out of view is taken for a city.</summary>
    bool IsLineUp => LMapEntityManager.I.GetEntityInfo(report.targetId) is { PlayerCity: null };

    protected internal override void OnDataUpdated(object? data)
    {
        Fill(((UIReconData)data!)._scoutInfo);
        RequestOwner();
    }

    protected override void OnStart()
    {
        SceneObject.Child(Content + "ButtonGroup/btn_scout").OnClick(
            ScoutAgain, unless: () => ReasonAgainst(MarchActScout));
        SceneObject.Child(Content + "ButtonGroup/btn_attack").OnClick(
            Attack, unless: () => ReasonAgainst(MarchActAttack));
    }

    protected override void OnDataReady() => Fill(((UIReconData)Data!)._scoutInfo);

    protected override void OnOpenStart() => StartUpdates();

    protected override void OnShowStart() => StartUpdates();

    void StartUpdates()
    {
        RequestOwner();
        Every(1, ShowAge);
    }

    /// <summary>Requests the owner's data. Must not be called before the window opens, since the answer may arrive immediately.</summary>
    void RequestOwner() => LPlayer.I.TargetPlayerBaseReq(report.playerId);

    /// <summary>Adds data that the report doesn't contain: the owner's city level and nation, and their alliance's full name.</summary>
    [PopupEvent(TEventType.PlayerTargetPlayerBase)]
    void OnOwnerReceived(UnifyPlayerInfo owner)
    {
        if (owner.ID != report.playerId) return;

        head.InitData(owner.head);
        ShowLevel(owner.cityLevel);
        UIHelper.SetNation(nation, owner.nationalFlag);
        if (owner.unionName != "") alliance.Value = Text.Plain(owner.unionName);
    }

    void Fill(ScoutInfo seen)
    {
        report = seen;
        head.InitData(report.icon);
        ShowLevel(City?.level ?? 0);
        nation.SceneObject.Active = false;

        bool isAllied = report.unionNickname != "";
        string alliedTo = UIHelper.PlainName(report.unionNickname);
        tag.Value = isAllied ? $"[{alliedTo}]" : "";
        ownerName.Value = UIHelper.PlainName(report.name);
        alliance.Value = isAllied ? alliedTo : LocalizationMgr.Get("UNION_no_union_1");
        place.InitData(report.x / 1000, report.y / 1000);

        ShowAge();
        ShowDefenders();
        ShowSpoils();
        ShowCost("btn_scout", MetaConfig.SpyCostEnergy[0].Val);
        ShowCost("btn_attack", MarchUtils.GetActionValue(report.targetId, MarchActAttack));
    }

    void ShowAge() =>
        age.Value = $"{LocalizationMgr.Get("Spy_Info_Timecount")} {ReconUtils.GetReconTimeFormat(report.timestamp)}";

    void ShowLevel(int cityLevel)
    {
        level.Active = cityLevel > 0;
        levelText.Value = LocalizationMgr.Format("MAIL_radar_player_level", cityLevel);
    }

    void ShowDefenders()
    {
        var groups = report.heroList.FindAll(group => group.heroes is [_, ..]);
        defenceTitle.Get<Text>("Text").Value = LocalizationMgr.Get(IsLineUp ? "Map_Scout_Lineup" : "Troops_Defend_Team_Name");
        defenceTitle.Get<Text>("Power/PowerText").Value = UIStringUtils.ExchangeValue(groups.Sum(group => group.combatPower));
        defenceTitle.Get<Text>("NoTips").Value = LocalizationMgr.Get("Map_Scout_No_Hero");
        defenceTitle.Child("NoTips").Active = groups is [];
        nobody.Active = groups is [];

        defenders.Clear();
        foreach (var group in groups) ShowLineUp(defenders.AddItem(), group);
    }

    /// <summary>Shows a line-up by its first hero, with the colour of their rarity.</summary>
    void ShowLineUp(SceneObject cell, ScoutHeroList group)
    {
        cell.Get<Text>("Attack/Text").Value = UIStringUtils.ExchangeValue(group.combatPower);
        var leader = group.heroes[0];
        if (CH<CR8Hero>.I(leader.cfgId) is not { } hero)
        {
            D.Error($"heroCfg not find by id ={leader.cfgId}");
            return;
        }

        cell.Get<Image>("HeroImg").Picture = ResourceMgr.LoadSprite($"Art/{hero.BattleIcon}");
        UIHelper.SetImage(cell.Get<Image>("HighLight"), HeroUtils.GetHightLightByType(HeroUtils.ColorOf(hero)), "Common");
        cell.OnClick(() =>
        {
            Close();
            PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData
            {
                heroCfgId = leader.cfgId,
                heroLevel = leader.level,
                heroStar = leader.star,
                heroPower = leader.power,
            });
        });
    }

    void ShowSpoils()
    {
        spoilsTitle.Get<Text>("Text").Value = LocalizationMgr.Get("Spy_Info_Reward");
        spoilsTitle.Get<Text>("NoTips").Value = LocalizationMgr.Get("Map_Scout_No_Gold");
        spoilsTitle.Child("NoTips").Active = report.assets is [];

        spoils.Clear();
        foreach (var asset in report.assets) UIItemUtils.SetSingleReward(spoils.AddItem(), asset);
    }

    void ShowCost(string button, int cost)
    {
        var node = SceneObject.Child($"{Content}ButtonGroup/{button}/Diamond");
        node.Active = cost > 0;
        var label = node.Get<Text>("curr/sp/lmt");
        label.Value = $"-{cost}";
        ShortageColor.Show(label, () => PhysicalPowerMgr.Lacks(cost));
    }

    /// <summary>Sends another scout. The window stays open for the new report.</summary>
    void ScoutAgain()
    {
        long target = report.targetId;
        ShieldWarning.Before(() => LRecon.I.LaunchScout(target, force: true));
    }

    void Attack()
    {
        // The target may be out of view.
        var order = new MarchArgs
        {
            targetId = report.targetId,
            targetPosition = Formula.ServerToWorldPosition(new() { X = report.x, Z = report.y }),
            act = MarchActAttack,
        };
        ShieldWarning.Before(() => MarchOrders.Give(order, leaving: () => Close()));
    }

    /// <summary>
    /// Text key of the reason against an action. Null if there is none, if the city is out of view, or if the target is a line-up.
    /// </summary>
    string? ReasonAgainst(MarchAct act) => City is { } city ? LRecon.ReasonAgainst(act, city) : null;
}
