namespace UI;

public enum RallyTroopTabs { None = -1, Troop, Reward }

public sealed class UIRallyTroopData : PopupData
{
    public RallyTroopTabs tab;
    public Rally rally = null!;
}

public sealed class UIRallyTroopPop : UIWidget
{
    public SkelnTabGroup TabGrp;
}

/// <summary>A rally, with its members on the first page and its target on the second.</summary>
[Beside(typeof(UIRallyList), typeof(UIChat))]
[CloseOn(TEventType.AllianceExiting)]
[Popup("Mass/New/UIMassTroop")]
public sealed class UIRallyTroop : HistoricPopup
{
    const int DropCount = 3;
    const string Target = "Root/RewardPanel/Top/";
    const string Reward = "Root/RewardPanel/Reward/";

    [PopupField("Root/tabs/tab1")] SkelnTab troopTab;
    [PopupField("Root/tabs/tab2")] SkelnTab rewardTab;
    [PopupField("Root/rewardText")] Text rewardText;
    [PopupField(Target + "Info")] SceneObject ownerInfo;
    [PopupField(Target + "Info/Head/Head_q5")] PlayerIconWidget playerIcon;
    [PopupField(Target + "MonsterPaint")] SceneObject monsterPicture;
    [PopupField(Target + "CityPaint")] SceneObject cityPaint;
    [PopupField(Target + "Time")] Text title;

    readonly List<UIRallyTroopPlayerItem> slots = [];

    /// <summary>The rally on the map, if one of the player's troops is part of it.</summary>
    EntityRallyTroop? marked;

    /// <summary>The page that was opened last.</summary>
    public RallyTroopTabs CurrentTab { get; private set; } = RallyTroopTabs.None;

    public override bool PopBackEnabled => true;

    UIRallyTroopData Shown => (UIRallyTroopData)Data!;

    /// <summary>The rally's latest data, even after it has ended. Null if the window is closed.</summary>
    public Rally? GetRallyData() =>
        Data is UIRallyTroopData { rally: var shown } ? RallyGameData.I.GetRallyInfo(shown.rallyTroopID) ?? shown : null;

    public long GetLeaderId() => GetRallyData()?.LeaderId ?? 0;

    /// <summary>Updates the rally's data. Ignores other rallies.</summary>
    public void RefreshRally(Rally rally)
    {
        if (Data is not UIRallyTroopData shown || shown.rally.rallyTroopID != rally.rallyTroopID) return;

        shown.rally = rally;
        ShowTroops(rally);
    }

    public void TryHide(long rallyId)
    {
        if (GetRallyData()?.rallyTroopID != rallyId) return;

        FloatTips.FloatKey("ERRCODE_rallytroopdisappear");
        Hide();
    }

    protected override void OnLoad()
    {
        Label(troopTab, RallyTroopTabs.Troop, "Rally_Troop_List");
        Label(rewardTab, RallyTroopTabs.Reward, "UNION_alliance_research_rewards");
        foreach (var slot in UIHelper.NumberedNodes(sceneObject, "Root/ForcePanel/TroopItem/Grid/Item", TableSet.MaxRallyLineups))
            slots.Add(new(this, slot));

        UIBubbleTipsMgr.ExplainOnClick(sceneObject.Child(Reward + "MonsterReward/Reward/Left/Icon"), "Rally_Wooden_Chest_Tips");
        UIBubbleTipsMgr.ExplainOnClick(sceneObject.Child(Reward + "MonsterReward/Reward/Right/Icon"), "Rally_Silver_Chest_Tips");
    }

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<RallyScoutAck>(this, OnRallyScoutAck);
        var rally = Shown.rally;
        ShowTroops(rally);
        ShowPages(rally);
        ShowRewardsLeft(rally);
        Every(1, () => slots.ForEach(slot => slot.RefreshTime()));
        Mark(rally.IsPlayerSelfJoined ? RMapEntityManager.I.GetEntity(rally.rallyTroopID) as EntityRallyTroop : null);
    }

    protected override void OnHidden() => Mark(null);

    [PopupEvent(TEventType.AllianceRallyDataUpdate)]
    void OnRalliesChanged()
    {
        if (GetRallyData() is { } rally) RefreshRally(rally);
    }

    [PopupEvent(TEventType.AllianceRallyDelNtf)]
    void OnRallyOver(long rallyId) => TryHide(rallyId);

    /// <summary>Whether the target is a guard or a summoned monster, whose rewards aren't part of the daily chests.</summary>
    static bool IsGuardOrSummoned(Rally rally) => rally.TargetDetail?.NpcTroop?.IsGuardOrSummoned == true;

    void ShowTroops(Rally rally)
    {
        foreach (var (place, slot) in slots.Index()) slot.Refresh(rally.troops.ElementAtOrDefault(place));
    }

    /// <summary>Shows the second page only for a monster with chests or a player's city.</summary>
    void ShowPages(Rally rally)
    {
        bool isMonsterOrCity = rally.TargetDetail?.NpcTroop != null || rally.playerCity != null;
        bool hasSpoils = isMonsterOrCity && !IsGuardOrSummoned(rally);
        rewardTab.SceneObject.Active = hasSpoils;
        if (hasSpoils) ShowTarget(rally);

        var page = hasSpoils ? Shown.tab : RallyTroopTabs.Troop;
        (page == RallyTroopTabs.Reward ? rewardTab : troopTab).On = true;
        OnTabClick(page);
    }

    void ShowRewardsLeft(Rally rally)
    {
        int paid = RallyGameData.I.RallyJoinCount;
        int left = RallyGameData.I.RewardedRalliesLeft;
        rewardText.SceneObject.Active = !IsGuardOrSummoned(rally);
        rewardText.Value = left > 0
            ? LocalizationMgr.Format("Rally_Remaining_Rewards", left, Math.Max(0, TableSet.FullRewardRallies - paid))
            : LocalizationMgr.Get("Rally_Remaining_NoRewards");
    }

    void Mark(EntityRallyTroop? troop)
    {
        marked?.ShowTroopSelectedEffect(false);
        marked = troop;
        marked?.ShowTroopSelectedEffect(true);
    }

    void Label(SkelnTab tab, RallyTroopTabs page, string key)
    {
        foreach (string label in (string[])["Txt1", "Txt2"]) tab.SceneObject.Get<Text>(label).Value = LocalizationMgr.Get(key);
        tab.AddTabClickEvent((_, _) => OnTabClick(page));
    }

    void OnTabClick(RallyTroopTabs page)
    {
        BILog.UserClick($"{Name}.{page}", $"{CurrentTab}", $"{page}", isModuleBI: false);
        CurrentTab = page;
    }

    void ShowTarget(Rally rally)
    {
        var monster = rally.TargetDetail?.NpcTroop;
        var city = rally.playerCity;
        ownerInfo.Active = city != null;
        cityPaint.Active = city != null;
        monsterPicture.Active = monster != null;
        sceneObject.Child(Reward + "Grid").Active = monster != null;
        sceneObject.Child(Reward + "MonsterReward").Active = monster != null;

        var hint = sceneObject.Get<Text>(Reward + "NoneTips");
        hint.SceneObject.Active = city != null;
        hint.Value = LocalizationMgr.Get("Rally_city_reward");

        title.Value = RallyTarget.Of(rally).Name;
        if (monster != null) ShowDrops(monster);
        if (city != null) ShowOwner(city, MapIdOf(rally));
    }

    static long MapIdOf(Rally rally) => rally.TargetDetail?.ID ?? 0;

    void ShowOwner(RallyPlayerCityTarget city, long cityId)
    {
        title.Value = UIHelper.PlainName(UIHelper.Tagged(city.unionNickName, city.name, isApart: true));
        playerIcon.InitData(city.avatarCfgID);
        ownerInfo.Get<Text>("Name").Value = title.Value;
        ownerInfo.Get<Text>("Level").Value = $"Lv.{city.cityLevel}";
        ownerInfo.Child("Button").OnClick(() => Scout(cityId));
    }

    /// <summary>Sends a scout or, if there is a recent report, shows it again for free.</summary>
    static void Scout(long cityId)
    {
        if (!ReconGameData.I.CheckCanRecon(cityId, out var report))
            LRecon.ShowReport(report!);
        else
            ShieldWarning.Before(Send, "Castle_Protection_Scout", ButtonColorGroup.GreenBlue);

        void Send()
        {
            if (PhysicalPowerMgr.EnsureStamina(MetaConfig.SpyCostEnergy[0].Val))
                MessageMgr.Send(new RallyScoutReq { targetId = cityId });
        }
    }

    void ShowDrops(NpcTroopInfo monster)
    {
        var drops = monster.PowerRow?.DropDisplay ?? [];
        for (int place = 0; place < DropCount; place++)
        {
            var slot = sceneObject.Child($"{Reward}Grid/Item{place + 1}");
            slot.Active = place < drops.Count;
            if (!slot.Active) continue;

            var drop = drops[place];
            UIItemUtils.SetSingleReward(slot.Child("sp_icon_item"), new TypIDVal { typ = drop.Typ, ID = drop.Id, val = drop.Num });
            slot.Get<Text>($"OwnFront ({place + 1})").Value = RewardLook.Of(drop.Typ, drop.Id).Name;
        }
    }

    void OnRallyScoutAck(RallyScoutAck answer)
    {
        if (answer.infos is not { } report)
        {
            // If the server has refused the request, a toast has already said why.
            if (answer.err == ErrCodeSuccess) FloatTips.FloatKey("ERRCODE_scouted_1");
            return;
        }

        // Store the report, so that the city's own window can show it for free.
        ReconGameData.I.UpdateReconData(report);
        LRecon.ShowReport(report);
    }
}
