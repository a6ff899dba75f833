namespace UI;

public enum RallyTroopTabs { None = -1, Troop, Reward }

public sealed class UIRallyTroopData : PopupData
{
    public RallyTroopTabs tab;
    public Rally rally = null!;
}

public sealed class UIRallyTroopPop : UIWidget
{
    public SkelnTabGroup TabGrp = null!;
}

/// <summary>One rally: who marches with it, and on the second page against what.</summary>
[Beside(typeof(UIRallyList), typeof(UIChat))]
[ClosesAt(TEventType.AllianceExiting)]
[Popup("Mass/New/UIMassTroop")]
public sealed class UIRallyTroop : HistoricPopup
{
    const int Places = 5, Drops = 3;
    const string Target = "Root/RewardPanel/Top/", Reward = "Root/RewardPanel/Reward/";

    [PopupField("Root/tabs/tab1")] SkelnTab troopTab;
    [PopupField("Root/tabs/tab2")] SkelnTab rewardTab;
    [PopupField("Root/rewardText")] Text rewardText;
    [PopupField(Target + "Info")] SceneObject ownerInfo;
    [PopupField(Target + "Info/Head/Head_q5")] PlayerIconWidget playerIcon;
    [PopupField(Target + "MonsterPaint")] SceneObject monsterPaint;
    [PopupField(Target + "CityPaint")] SceneObject cityPaint;
    [PopupField(Target + "Time")] Text title;

    readonly List<UIRallyTroopPlayerItem> slots = [];

    /// <summary>The rally on the map, if a troop of the player's goes with it.</summary>
    EntityRallyTroop? marked;

    /// <summary>The page that was opened last.</summary>
    public RallyTroopTabs CurrentTab { get; private set; } = RallyTroopTabs.None;

    public override bool PopBackEnabled => true;

    UIRallyTroopData Shown => (UIRallyTroopData)Data!;

    /// <summary>The newest record; the last one once the rally is over. Null when the window is closed.</summary>
    public Rally? GetRallyData()
    {
        if (Data is not UIRallyTroopData data) return null;

        return data.rally = RallyGameData.I.GetRallyInfo(data.rally.rallyTroopID) ?? data.rally;
    }

    public long GetLeaderId() => GetRallyData()?.LeaderId ?? 0;

    public void RefreshRally(Rally rally, bool isInit)
    {
        if (Data is not UIRallyTroopData data || !isInit && data.rally.rallyTroopID != rally.rallyTroopID)
            return;

        data.rally = rally;
        foreach (var (place, slot) in slots.Index()) slot.Refresh(rally.troops.ElementAtOrDefault(place));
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
        for (int place = 1; place <= Places; place++)
            slots.Add(new(this, sceneObject.Child($"Root/ForcePanel/TroopItem/Grid/Item{place}")));

        Explain("Left", "Rally_Wooden_Chest_Tips");
        Explain("Right", "Rally_Silver_Chest_Tips");
    }

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<RallyScoutAck>(this, OnRallyScoutAck);
        var rally = Shown.rally;
        RefreshRally(rally, isInit: true);

        // Guards and summoned monsters bring something else than the chests that are counted, and a building brings land.
        var monster = rally.TargetDetail?.NpcTroop;
        bool isSpecial = monster is { Type: NpcType.DragonBossGuard or NpcType.SummonBoss };
        bool hasSpoils = !isSpecial && (monster != null || rally.playerCity != null);
        rewardTab.SceneObject.Active = hasSpoils;
        if (hasSpoils) ShowTarget(rally);
        var page = hasSpoils ? Shown.tab : RallyTroopTabs.Troop;
        (page == RallyTroopTabs.Reward ? rewardTab : troopTab).On = true;
        OnTabClick(page);

        int paid = RallyGameData.I.RallyJoinCount;
        int left = (int)MetaConfig.RallyJoinMaxTimes - paid;
        rewardText.SceneObject.Active = !isSpecial;
        rewardText.Value = left > 0
            ? LocalizationMgr.Format("Rally_Remaining_Rewards", left, Math.Max(0, TableSet.GoldenRallies - paid))
            : LocalizationMgr.Get("Rally_Remaining_NoRewards");
        Every(1, () => slots.ForEach(slot => slot.RefreshTime()));

        marked?.ShowTroopSelectedEffect(false);
        marked = rally.IsPlayerSelfJoined ? RMapEntityManager.I.GetEntity(rally.rallyTroopID) as EntityRallyTroop : null;
        marked?.ShowTroopSelectedEffect(true);
    }

    protected override void OnHidden() => marked?.ShowTroopSelectedEffect(false);

    [PopupEvent(TEventType.AllianceRallyDataUpdate)]
    void OnRalliesChanged()
    {
        if (GetRallyData() is { } rally) RefreshRally(rally, isInit: false);
    }

    [PopupEvent(TEventType.AllianceRallyDelNtf)]
    void OnRallyOver(long rallyId) => TryHide(rallyId);

    void Label(SkelnTab tab, RallyTroopTabs page, string key)
    {
        tab.SceneObject.Get<Text>("Txt1").Value = tab.SceneObject.Get<Text>("Txt2").Value = LocalizationMgr.Get(key);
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
        ownerInfo.Active = cityPaint.Active = city != null;
        monsterPaint.Active = monster != null;
        sceneObject.Child(Reward + "Grid").Active = sceneObject.Child(Reward + "MonsterReward").Active = monster != null;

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

    /// <summary>A fresh report is shown again, for free.</summary>
    static void Scout(long cityId)
    {
        if (!ReconGameData.I.CheckCanRecon(cityId, out var report))
            LRecon.ShowReport(report!);
        else
            ShieldWarning.Before(Send, "Castle_Protection_Scout", ButtonColorGroup.GreenBlue);

        void Send()
        {
            if (PhysicalPowerMgr.HasStamina(MetaConfig.SpyCostEnergy[0].Val))
                MessageMgr.Send(new RallyScoutReq { targetId = cityId });
        }
    }

    void ShowDrops(NpcTroopInfo monster)
    {
        var drops = monster.PowerRow?.DropDisplay ?? [];
        for (int place = 0; place < Drops; place++)
        {
            var slot = sceneObject.Child($"{Reward}Grid/Item{place + 1}");
            slot.Active = place < drops.Count;
            if (!slot.Active) continue;

            var drop = drops[place];
            UIItemUtils.SetSingleReward(slot.Child("sp_icon_item"), new TypIDVal { typ = drop.Typ, ID = drop.Id, val = drop.Num });
            slot.Get<Text>($"OwnFront ({place + 1})").Value = RewardLook.Of(drop.Typ, drop.Id).Name;
        }
    }

    void Explain(string side, string key)
    {
        var chest = sceneObject.Child($"{Reward}MonsterReward/Reward/{side}/Icon");
        chest.OnClick(() => UIBubbleTipsMgr.I.ShowLine(LocalizationMgr.Get(key), chest.Transform));
    }

    void OnRallyScoutAck(RallyScoutAck answer)
    {
        if (answer.infos is not { } report)
        {
            // A refusal has said why.
            if (answer.err == ErrCodeSuccess) FloatTips.FloatKey("ERRCODE_scouted_1");
            return;
        }

        // The city's own window shows it again for free.
        ReconGameData.I.UpdateReconData(report);
        LRecon.ShowReport(report);
    }
}

/// <summary>A place in a rally: who has joined and when he arrives, or a way to join and to call others.</summary>
public sealed class UIRallyTroopPlayerItem
{
    readonly UIRallyTroop parent;
    readonly SceneObject root, addPanel, itemPanel, removeBtn;
    readonly PlayerIconWidget playerIcon;

    public UIRallyTroopPlayerItem(UIRallyTroop parent, SceneObject root)
    {
        this.parent = parent;
        this.root = root;
        addPanel = root.Child("Add");
        itemPanel = root.Child("Item");
        removeBtn = root.Child("Item/RemoveBtn");
        playerIcon = new(root.Child("Item/Right/Head/Head_q5"));
        playerIcon.AddListener(EventTriggerType.Click, (_, _) => UIRallyListPlayerItem.ShowProfile(TroopData));
        addPanel.OnClick(OnAddClick);
        root.Child("Add/ShareBtn").OnClick(() =>
        {
            if (parent.GetRallyData() is { } rally) UIChatHelper.ShareRallyToJoin(rally);
        });
        removeBtn.OnClick(OnRemoveClick);
        root.Child("Item/HeroItem/BG").OnClick(OnHeroClick);
    }

    /// <summary>The line-up in this place; null while it is free.</summary>
    public RallyTroopDetail? TroopData { get; private set; }

    public void Refresh(RallyTroopDetail? troop)
    {
        TroopData = troop;
        itemPanel.Active = troop != null;
        addPanel.Active = troop == null;
        if (troop == null)
        {
            ShowFree();
            return;
        }

        playerIcon.InitData(troop.pHead);
        root.Get<Text>("Item/Right/Text").Value = UIHelper.PlainName(troop.name);
        root.Get<Text>("Item/Power/Text").Value = PublicFunc.FormatNumberThousands(troop.combatPower);
        if (troop.heros is [var hero, ..] && CH<CR8Hero>.I(hero.cfgID) is { } row) ShowHero(hero, row);
        RefreshTime();
    }

    public void RefreshTime()
    {
        if (TroopData is not { } troop || parent.GetRallyData() is not { } rally) return;

        long left = troop.marchingEndTS - GameTime.Time;
        root.Get<Text>("Item/Text").Value = left < 1
            ? LocalizationMgr.Get("Rally_Status_2")
            : UIHelper.Pair(LocalizationMgr.Get("Rally_Status_1"), UIHelper.GetFormatTime(left));
        removeBtn.Active = rally.IsCurrentStateCanKickOrQuitRally && (troop.IsPlayerSelf || rally.IsPlayerSelf);
    }

    /// <summary>Who marches along already can only call others, and once the rally has left nobody comes any more.</summary>
    void ShowFree()
    {
        if (parent.GetRallyData() is not { } rally) return;

        bool canJoin = !rally.IsClosed && !rally.IsPlayerSelfJoined;
        root.Child("Add/Plus").Active = canJoin;
        root.Get<Text>("Add/Text").Value = LocalizationMgr.Get(canJoin ? "Rally_Message_Btn" : "Rally_free_place");
    }

    void ShowHero(RallyHero hero, CR8Hero row)
    {
        var face = root.Child("Item/HeroItem");
        UIHelper.SetImage(face.Get<Image>("BG"), UIHelper.GetBagQuelity(row.HeroType), "Quality");
        UIHelper.SetImage(face.Get<Image>("Icon"), row.Icon1, "NewItem");
        UIHeroNewUtils.SetSoldierKind(face.Get<Image>("Level/Image"), row.SoldiersType);
        face.Child("Level/HaveStar").Active = hero.star > 0;
        face.Child("Level/NoStar").Active = hero.star == 0;
        face.Get<Text>("Level/HaveStar/Star/Text").Value = $"{hero.star}";
        face.Get<Text>(hero.star > 0 ? "Level/HaveStar/Text" : "Level/NoStar/Text").Value = $"Lv.{hero.level}";
    }

    void OnHeroClick()
    {
        if (TroopData?.heros is not [var hero, ..]) return;

        PopupManager.I.ShowPanel<HeroInfoPreview>(
            new HeroInfoPreviewData { heroCfgId = hero.cfgID, heroLevel = hero.level, heroStar = hero.star, heroPower = hero.power });
    }

    /// <summary>A long way is worth a question.</summary>
    void OnAddClick()
    {
        if (parent.GetRallyData() is not { } rally) return;

        if (rally.IsPlayerSelfJoined)
        {
            FloatTips.FloatKey("Rally_Troop_Already_Joined");
            return;
        }

        if (rally.IsClosed)
        {
            FloatTips.FloatKey(MarchUtils.RallyClosed);
            return;
        }

        if (rally.playerCity is { } target && !LRecon.CanPorprotionScoutOrAttack(target.cityLevel))
        {
            FloatTips.FloatKey("ERRCODE_cannotsgather");
            return;
        }

        const int minute = 60;
        var city = LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID);
        int way = city == null ? 0 : MarchUtils.GetMarchTime(false, MarchUtils.GetMarchLineLength(city, rally.RallyPosition));
        if (way > MetaConfig.UNION_remote_rallying_limit * minute)
        {
            UIMsgBox.Warn(
                LocalizationMgr.Get("MAIL_mail_pop_up_title"), LocalizationMgr.Format("UNION_remote_rallying", way / minute),
                () => StartDispatchTroop(rally));
        }
        else
        {
            StartDispatchTroop(rally);
        }
    }

    static void StartDispatchTroop(Rally rally)
    {
        var order = new MarchArgs { targetId = rally.rallyTroopID, targetPosition = rally.RallyPosition, act = MarchActJoinRally };
        MarchOrders.Give(order, leaving: () =>
        {
            PopupManager.I.ClosePopup<UIRallyTroop>();
            PopupManager.I.ClosePopup<UIRallyList>();
        });
    }

    void OnRemoveClick()
    {
        if (TroopData is not { } troop || parent.GetRallyData() is not { IsCurrentStateCanKickOrQuitRally: true } rally)
            return;

        var data = RallyGameData.I;
        if (troop.IsPlayerSelf && rally.IsPlayerSelf)
            data.RequestDisbandRally(rally.rallyTroopID, () => PopupManager.I.ClosePopup<UIRallyTroop>());
        else if (troop.IsPlayerSelf)
            data.RequestExitRally(rally.rallyTroopID, troop.troopID, onConfirm: null);
        else if (rally.IsPlayerSelf)
            data.RequestKickOutRally(rally.rallyTroopID, troop.troopID);
    }
}
