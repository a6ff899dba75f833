namespace UI;

/// <summary>
/// What the box shows for some kinds of marches only: the price, what can be carried, whose soldiers have the better, and how long a rally
/// waits.
/// </summary>
public sealed partial class HudLineUp
{
    const int FasterGathering = 51009;

    const string Price = Down + "CostGrid/Cost/";
    const string Gain = Down + "GatherGrid/";
    const string Wait = Box + "Times/";

    [PopupField(Down + "CostGrid")] SceneObject cost;
    [PopupField(Price + "Img")] SceneObject costEntity;
    [PopupField(Price + "Img2")] SceneObject costRally;
    [PopupField(Down + "GatherGrid")] SceneObject load;
    [PopupField(Gain + "Load/txt")] Text loadText;
    [PopupField(Gain + "Time")] SceneObject collectionTime;
    [PopupField(Gain + "Time/txt")] Text collectionTimeText;
    [PopupField(Box + "Restrain")] SceneObject restrain;
    [PopupField(Box + "Be_restrain")] SceneObject beRestrain;
    [PopupField(Box + "Bg/Slider/PowerText")] Text powerSliderText;
    [PopupField(Box + "BuffTips")] SceneObject troopBuffTips;
    [PopupField(Box + "BuffTips/Sheet/BuffText")] Text troopBuffTipsTx;
    [PopupField(Box + "BuffTipsBtn")] SceneObject troopBuffTipsBtn;
    [PopupField(Box + "Times")] SceneObject times;
    [PopupField(Wait + "Tip")] SceneObject timesTip;
    [PopupField(Wait + "Toggles/Toggle")] SceneObject timeTemplate;

    readonly List<Toggle> timeToggles = [];
    bool showBuffTips = true;

    /// <summary>In milliseconds.</summary>
    int rallyTime;

    bool IsGather => marchArgs?.act == MarchActGather;

    /// <summary>Whether it is paid for with horns, as rallies are.</summary>
    bool TakesHorns => marchArgs?.act is MarchActRally or MarchActJoinRally;

    int Cost => MarchUtils.GetActionValue(marchArgs!.targetId, marchArgs.act);

    long Available
    {
        get
        {
            int currency = TakesHorns ? ConfigID.Player_Clarion : ConfigID.Player_Action;
            PlayerAssetsMgr.I.GetShowItem(currency, out long held, out _);
            return held;
        }
    }

    /// <summary>Null unless the march leads to a rally.</summary>
    Rally? JoinedRally => marchArgs is { act: MarchActJoinRally } args ? RallyGameData.I.GetRallyInfo(args.targetId) : null;

    void LoadDetails()
    {
        rootObj.Child(Box + "CereateLineUp").OnClick(ChangeSoldiers);
        btnGreen.OnClick(ChangeSoldiers);
        rootObj.Child(Box + "Grid/Power/powerTxt/Img/TipBtn").OnClick(ExplainPower, unless: ReasonWithoutPower);
        foreach (var (place, node) in heroList.Children.Index())
            node.OnClick(() => OnClickTeamHero(place));
        troopBuffTipsBtn.OnClick(ToggleBuffTips);
        rootObj.Child(Wait + "TipBtn").OnClick(() => timesTip.Active = !timesTip.Active);
        timesTip.OnClick(() => timesTip.Active = false);
        LoadTimes();
    }

    /// <summary>Why the power can't be explained: a line-up without heroes has none.</summary>
    Reason? ReasonWithoutPower()
    {
        bool hasHeroes = selectedLineUpItem?.Data is { heroes: not [] };
        return hasHeroes ? null : "Troops_Setting_Tips9";
    }

    void ExplainPower()
    {
        var chosen = selectedLineUpItem!;
        UIHeroPowerInfo.Explain(lineUpItemsLst.IndexOf(chosen) + 1, chosen.Data!);
    }

    void ToggleBuffTips()
    {
        showBuffTips = !showBuffTips;
        troopBuffTips.Active = showBuffTips;
    }

    void LoadTimes()
    {
        timeTemplate.Active = false;
        foreach (int minutes in MetaConfig.RallyCountDown) timeToggles.Add(CreateTimeToggle(minutes));
    }

    Toggle CreateTimeToggle(int minutes)
    {
        var row = timeTemplate.Parent!;
        var node = timeTemplate.Clone(row);
        node.Active = true;
        node.Get<Text>("Text").Value = minutes < 60
            ? $"{minutes}{LocalizationMgr.Get("MENU_time_minute")}"
            : $"{minutes / 60f:0.#}{LocalizationMgr.Get("MENU_time_hour")}";

        var toggle = node.Get<Toggle>();
        toggle.ToggleGroup = row.Get<ToggleGroup>();
        toggle.Changed = isOn =>
        {
            if (isOn) rallyTime = minutes * 60_000;
        };
        return toggle;
    }

    void OpenDetails()
    {
        // A rally whose time is chosen already isn't asked about again.
        times.Active = IsRally && marchArgs!.rallyTime == 0;
        timesTip.Active = false;
        troopBuffTips.Active = false;
        troopBuffTipsBtn.Active = false;

        timeToggles[0].On = true;
        rallyTime = MetaConfig.RallyCountDown[0] * 60_000;
    }

    /// <summary>A place that isn't open yet leads to the eras.</summary>
    void OnClickTeamHero(int place)
    {
        if (HeroPlaces.IsOpen(place))
            ChangeSoldiers();
        else
            TaskUtils.JumpToEra();
    }

    void ChangeSoldiers()
    {
        if (selectedLineUpItem is { } slot) ChangeSoldiers(slot);
    }

    /// <summary>A line-up without heroes gets a leader first, since soldiers don't march alone.</summary>
    void ChangeSoldiers(UILineUpItem slot)
    {
        if (slot.Data is not { heroes: [{ heroID: > 0 }, ..] })
            HeroPlaces.Choose(slot.LineUpId, place: 0);
        else if (LineUpGameData.IsAway(slot.Data))
            FloatTips.FloatKey("Formation_Text_10");
        else
            PopupManager.I.ShowLayer<UIChangeSoldier>(new UIChangeSoldier.CreateData { TeamIndex = slot.LineUpId });
    }

    void RefreshOperationIcon(Lineup lineup)
    {
        foreach (var (place, node) in heroList.Children.Index())
        {
            long heroId = lineup.heroes.ElementAtOrDefault(place)?.heroID ?? 0;
            ShowPlace(node, place, HeroGameData.I.GetHeroById(heroId));
        }
    }

    /// <summary>Shows a place's hero, or what it takes to put one there.</summary>
    static void ShowPlace(SceneObject node, int place, HeroData? hero)
    {
        bool isOpen = HeroPlaces.IsOpen(place);
        bool isNext = !isOpen && HeroPlaces.IsOpen(place - 1);
        node.Child("HeroItem").Active = hero != null;
        node.Child("btnAdd").Active = hero == null && isOpen;
        node.Child("btnCond").Active = hero == null && isNext;
        node.Child("btnLock").Active = hero == null && !isOpen && !isNext;
        if (hero != null) UIHeroNewUtils.SetHeroItemData(node.Child("HeroItem"), hero);
        if (isNext) node.Get<Text>("btnCond/labCond").Value = CUnlockConfig.GetUnlockStringByKey(HeroPlaces.KeyOf(place));
    }

    /// <summary>Warns the player if the line-up would come too late for the rally, which leaves without it.</summary>
    void WarnOfLateArrival()
    {
        if (JoinedRally is not { rallyState: RallyStateReady } rally) return;

        long arrival = GameTime.Time + MarchSeconds(selectedLineUpItem!.Data!) * 1000L;
        if (arrival > rally.EndTime + TableSet.RallyPatience) FloatTips.FloatKey("Rally_Time_Not_Enough");
    }

    bool CanPay() => Cost == 0 || Available >= Cost;

    void ShowPrice()
    {
        bool isPriced = !IsGather && Cost > 0;
        costEntity.Parent!.Active = isPriced;
        costEntity.Active = !TakesHorns;
        costRally.Active = TakesHorns;
        if (TakesHorns)
        {
            string held = UIHelper.Colored($"{Available}", CanPay() ? "gain" : "loss");
            costText.Value = $"{held}/{Cost}";
            costText.Color = Color.White;
        }
        else
        {
            costText.Value = $"{Cost}";
            costText.Color = CanPay() ? Color.White : Color.Parse("#FF8C8C");
        }
    }

    /// <summary>Empties the load when another line-up is chosen. A refill of the box keeps it, or it would blink.</summary>
    void ClearLoad()
    {
        loadText.Value = "";
        collectionTime.Active = false;
    }

    /// <summary>Shows what the line-up can carry, if there is something to bring home.</summary>
    void ShowLoad()
    {
        var target = LMapEntityManager.I.GetEntityInfo(marchArgs!.targetId);
        bool isLoading = IsGather || IsAttack && target?.PlayerCity != null;
        load.Active = isLoading;
        cost.Active = !isLoading;
        if (!isLoading) return;

        var chosen = selectedLineUpItem!;
        LineUps.GetMarchPrepared(chosen.Data!.id, answer =>
        {
            if (chosen != selectedLineUpItem || answer.troopId != chosen.Data?.id) return;

            loadText.Value = PublicFunc.FormatNumberThousands(answer.maxLoad);
            if (IsGather) ShowGatherTime(answer.maxLoad);
        });
        if (IsGather) MessageMgr.Send(new GetTroopHerosPropsReq { lineupIndex = chosen.LineUpId });
    }

    void ShowGatherTime(long maxLoad)
    {
        long id = marchArgs!.targetId;
        long loaded = selectedLineUpItem!.Troop?.PlayerTroop?.loads.Sum(held => held.val) ?? 0;
        double time = GatherTime(id, room: maxLoad - loaded);
        collectionTime.Active = time > 0;
        collectionTimeText.Value = UIHelper.GetFormatTime((long)time);
    }

    /// <summary>How many milliseconds the line-up gathers until it is full; 0 where there is nothing to gather.</summary>
    double GatherTime(long id, long room)
    {
        double heroes = PlayerBuffHelper.BonusOfHeroes(selectedLineUpItem!.Data, FasterGathering) / 10_000;
        if (LGatherInfo.I.GetGatherableNpc(id) is { GoldSpeed: > 0 } point)
            return Math.Min(room, point.Remain) / point.SpeedWith(heroes);

        if (LMapEntityManager.I.GetEntityInfo(id)?.CentralCity is not { BaseProduce: > 0, BuildingCfg: { } row } area) return 0;

        double speed = TableSet.GatheringSpeed(row, area.troops.Count, LGatherInfo.BonusWith(heroes));
        return Math.Min(room / speed, row.MaxGatherTimes);
    }

    [PopupEvent(TEventType.GetTroopHerosPropsAck)]
    void OnGetTroopHerosPropsAck(GetTroopHerosPropsAck answer)
    {
        if (!IsGather || answer.errCode != ErrCodeSuccess || answer.lineupIndex != selectedLineUpItem?.LineUpId)
            return;

        var lines =
            from row in BuffIDInfo.Gathering
            let share = row.With(answer.herosProps)
            where share != 0
            select $"{LocalizationMgr.Get(row.Name)} +{share / 10_000:P2}";
        troopBuffTipsTx.Value = string.Join('\n', lines);
        troopBuffTipsBtn.Active = troopBuffTipsTx.Value != "";
        troopBuffTips.Active = troopBuffTipsBtn.Active && showBuffTips;
    }

    /// <summary>Shows whether the soldiers have the better of the target's, or the worse. Only those of a single kind can.</summary>
    void ShowRestraint(Lineup lineup)
    {
        int[] kinds = [.. Enumerable.Range(1, SoldierKinds).Where(kind => SoldiersOf(lineup, kind) > 0)];
        int own = kinds is [var only] ? only : 0;
        int other = IsAttack ? KindOfMonsters(marchArgs!.targetId) : 0;

        restrain.Active = TableSet.Restrains(own, other);
        beRestrain.Active = !restrain.Active && TableSet.Restrains(other, own);
        if (restrain.Active) SetRestrainImg(restrain, "sp_yuan_green", own, "sp_yuan_gray", other);
        if (beRestrain.Active) SetRestrainImg(beRestrain, "sp_yuan_gray", own, "sp_yuan_red", other);
    }

    /// <summary>0 for anything else than monsters.</summary>
    static int KindOfMonsters(long id)
    {
        if (LMapEntityManager.I.GetEntityInfo(id)?.NpcTroop is not { } monsters) return 0;

        return CH<CR8NpcTroopClass>.I(monsters.npcTroopID)?.NPCType ?? 0;
    }

    static void SetRestrainImg(SceneObject mark, string ownNode, int own, string otherNode, int other)
    {
        UIHeroNewUtils.SetSoldierKind(mark.Get<Image>($"{ownNode}/icon"), own);
        UIHeroNewUtils.SetSoldierKind(mark.Get<Image>($"{otherNode}/icon"), other);
    }
}
