namespace UI;

/// <summary>The city tab, with nine buildings that each open a window.</summary>
public sealed partial class UIMainCity : CityScene
{
    const string UIMainCityCheckGuideRoutineName = "UIMainCity_CheckGuide_RoutineName";
    const string ArenaKey = "Unlock_Arena";
    const string MineKey = "City_Resource_Mine";
    const int FramesBeforeGuide = 3;

    /// <summary>The buildings, in the order of their numbers in the template. Those without a key are always unlocked.</summary>
    static readonly Site[] sites =
    [
        new("OpenCity", () => TaskUtils.JumpToEra(UIEra.eEraWidgetType.Castle), UIEra_CastleWidget.CheckCastleUpdate),
        new("City_Castle", () => PopupManager.I.ShowLayer<UIEvo>(), CityRedDots.InBarracks),
        new("Drangon_open_chapter", OpenDragonHole, CityRedDots.InDragonHole),
        new("City_Smithy", () => PopupManager.I.ShowLayer<UIHeroEquipCompoundMain>(), CityRedDots.InSmithy, IsPolled: true),
        new("City_Tavern", OpenTavern, CityRedDots.InTavern, IsPolled: true),
        new("", () => PopupManager.I.ShowLayer<UIDefendGate>(), CityRedDots.AtGate),
        new(ArenaKey, () => PopupManager.I.ShowLayer<UIArenaMain>(), CityRedDots.InArena),
        new(MineKey, () => MessageMgr.Send(new DepotOpenReq()), () => false),
        new("City_Era", () => PopupManager.I.ShowLayer<UIMainWorldSituationPopup>(), () => WorldSituationMgr.I.CheckIsShowRed()),
    ];

    static readonly TEventType[] changes =
    [
        TEventType.RefreshAssetAck, TEventType.OnUpgradeSkillAck, TEventType.MainCitySkillLevelUp, TEventType.UpdateTech,
        TEventType.UpdateAllTechList, TEventType.EraLevelUpAck, TEventType.GameLevelChange, TEventType.UpdateEvoInfoNtf,
        TEventType.OfflineRevenueRefresh, TEventType.DragonTechUp, TEventType.ChapterReward, TEventType.OnUIRefreshDefendGateRedIcon,
        TEventType.ArenaUpdateRedPoint, TEventType.RefreshSkin, TEventType.DragonDataRefresh, TEventType.WorldSituationRefresh,
        TEventType.WorldSituationNewRankTipsChange, TEventType.UpdateProduceInfo,
    ];

    [PopupField("Root/BuildingTitleNode/BuildingTitle_1/LimitTx")] Text castleLevel;
    [PopupField("Root/BuildingNode/Building_1")] Image castle;

    [PopupField("Root/DragonFlight")] SceneObject dragonFlight;

    List<Building> buildings = [];

    public override string assetPath => "MainCity/UIMainCity";

    public override bool CloseExpanded() => UIOverview.GoBack();

    public void UpdateAll()
    {
        castleLevel.Value = $"{LSkill.I.GetMainCityLevel()}";
        UIHelper.SetCastle(castle, useNaticeSize: true, asyncMode: false);
        dragonFlight.Active = DragonData.I.mDragonInfo.ConfigData.NeiModelID != 0;
        buildings.ForEach(building => building.Refresh());
        UpdateBubbles();
    }

    protected override void OnLoad()
    {
        buildings = [.. sites.Select((site, i) => new Building(sceneObject.Child("Root"), i + 1, site))];
        BindBubbles();
    }

    protected override void OnShown()
    {
        foreach (var change in changes) EventMgr.RegisterEvent(change, UpdateAll, this);
        EventMgr.RegisterEvent(TEventType.HideUI, OnHideUIEvent, this);
        RegisterMessages();
        Every(1, UpdateTime);

        // Merging soldiers on the board may have left gaps in the arena's defence.
        ArenaGameData.I.ClearData();
        UpdateAll();
    }

    protected override void OnHidden(bool isClearAll) => RoutineMgr.StopRoutine(UIMainCityCheckGuideRoutineName);

    public static void OpenDragonHole()
    {
        if (UIMainCityAni.IsDue)
            PopupManager.I.ShowLayer<UIMainCityAni>();
        else
            PopupManager.I.ShowLayer<UIDragon>();
    }

    public static void OpenTavern() => PopupManager.I.ShowLayer<UIHero_Upgrade_RecruitHero>(new UIHero_Upgrade_RecruitHeroData());

    static void OnHideUIEvent()
    {
        RoutineMgr.StopRoutine(UIMainCityCheckGuideRoutineName);
        RoutineMgr.StartRoutine(CheckGuide(), UIMainCityCheckGuideRoutineName);
    }

    static IEnumerator CheckGuide()
    {
        for (int i = 0; i < FramesBeforeGuide; i++) yield return null;
        if (PopupManager.I.FindPopupCountExceptType(null) == 0 && MenuOepnUtils.CheckFuncOpenState(ArenaKey))
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.ArenaOpen, 0);
    }

    void UpdateTime()
    {
        dragonGift.Refresh();
        training.Refresh();
        foreach (var building in buildings)
            if (building.Site.IsPolled) building.RefreshRedDot();
    }

    /// <param name="IsPolled">Whether the red dot is updated every second.</param>
    sealed record Site(string UnlockKey, Action Enter, Func<bool> HasNews, bool IsPolled = false)
    {
        public bool IsOpen(bool sayWhyNot = false) => UnlockKey == "" || MenuOepnUtils.CheckFuncOpenState(UnlockKey, sayWhyNot);
    }

    sealed class Building
    {
        readonly Image picture;
        readonly SceneObject plate;

        public Building(SceneObject root, int number, Site site)
        {
            Site = site;
            picture = root.Get<Image>($"BuildingNode/Building_{number}");
            plate = root.Child($"BuildingTitleNode/BuildingTitle_{number}");
            var touch = root.Child($"BuildingClickNode/BuildingTouch_{number}");
            touch.OnClick(OnClickBuilding);
            touch.GetOrAdd<HoverLight>().Picture = picture.RectTransform;
        }

        public Site Site { get; }

        public void Refresh()
        {
            bool isLocked = !Site.IsOpen();
            picture.Grey = isLocked;
            plate.Get<Image>("Bg").Grey = isLocked;
            plate.Child("LockIcon").Active = isLocked;
            RefreshRedDot();
        }

        public void RefreshRedDot() => plate.Child("RedIcon").Active = Site.HasNews();

        void OnClickBuilding()
        {
            if (!Site.IsOpen(sayWhyNot: true)) return;

            MenuTab.PlayClickSound();
            Site.Enter();
        }
    }
}
