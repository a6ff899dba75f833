namespace UI;

/// <summary>
/// Contents of the window of an area's building: its yields, its guards or holder, and the actions that are currently possible.
/// </summary>
public sealed class UIAllianceWarBuildingInfo(SceneObject root)
{
    const string Content = "Root/BG/Content/";
    const string Guards = Content + "BossInfo/";
    const string Rewards = Content + "Reward_cont/";
    const string Buttons = "Root/BG/Button/BtnGroup/";

    /// <summary>Number of top damage dealers that are shown.</summary>
    const int Best = 3;

    CentralCityInfo? info;

    /// <summary>
    /// The building's state when the window was last filled. The window is refilled when a countdown has changed the state.
    /// </summary>
    (BuildingOccupyStateEnum State, bool IsBeingTaken) shown;

    bool IsOpen => info is { SurplusIsOpen: true, SurplusOpenTime: < 1 };

    public void ShowBuildingInfo(CentralCityInfo building)
    {
        if (building.BuildingCfg is not { } row)
        {
            D.Error($" no have alliance war building {building.buildingID}");
            return;
        }

        info = building;
        shown = StateOf(building);
        ShowBuilding(building, row);
        ShowHolder(building);
        ShowGuards(building, row);
        ShowRewards(building, row);
        ShowButtons(building);
        UpdatePerSecondInfo();
    }

    /// <summary>Updates the countdowns, or everything if the building's state has changed.</summary>
    public void UpdatePerSecondInfo()
    {
        if (info is not { } building) return;

        if (StateOf(building) != shown)
        {
            ShowBuildingInfo(building);
            return;
        }

        Text(Content + "Coin/Text").Value = UIStringUtils.ExchangeValue(building.storedGold);
        Text(Content + "State/Text").Value = StateText(building);
        ShortageColor.Show(Text(Content + "State/Text"), !IsOpen);
        ShowCaption(building);
    }

    /// <summary>Shows the top three damage dealers, but none while the building is guarded or protected.</summary>
    public void RefreshDamageTop3()
    {
        if (info is not { } building) return;

        root.Child(Rewards + "cont2").Active = !building.IsGuarded;
        if (building.IsGuarded) return;

        var best = building.IsAtPeace ? [] : RankNewMgr.I.GetRankItems(RankTypeUnionWarDamage, showTop: true, building.cfgID);
        root.Child(Rewards + "cont2/rank").Active = best.Count > 0;
        root.Child(Rewards + "cont2/Empty").Active = best.Count == 0;
        UIHelper.FillSlots(UIHelper.NumberedNodes(root, Rewards + "cont2/rank/", Best), best, ShowRank);
    }

    public bool GetAssembleBtnVis() => root.Child(Buttons + "AssembleBtn").Active;

    public bool GetAttackBtnVis() => root.Child(Buttons + "AttackBtn").Active;

    public void SetAttackBtnState(bool isGrey) => root.Get<ButtonScale>(Buttons + "AttackBtn").Interactable = !isGrey;

    public string GetName() => Text("Root/BG/Top/Name").Value;

    static (BuildingOccupyStateEnum State, bool IsBeingTaken) StateOf(CentralCityInfo building) =>
        (building.BuilingOccupyState, building.SurplusOccupyTime > 0);

    static string Localize(string key) => LocalizationMgr.Get(key);

    static void ShowRank(SceneObject node, RankItem rank)
    {
        // In the template, the nodes are named after their places.
        node.Get<Text>("num").Value = node.Name;
        node.Get<Text>("Alliance_name").Value = RankNewMgr.GetName(rank, RankTypeUnionWarDamage);
        node.Get<Text>("Attack/Num").Value = UIStringUtils.ExchangeCostValue(rank.score);
        RankNewMgr.ShowAvatar(new PlayerIconWidget(node.Child("Head_q5")), rank);
    }

    /// <summary>Shows a countdown on the picture: until wounded guards have recovered, or until the building is captured.</summary>
    void ShowCaption(CentralCityInfo building)
    {
        const string caption = Content + "Icon/title_di";
        long recovers = building.npcRefreshTs + MetaConfig.Union_NPCWar_Recover_Interval - GameTime.Time;
        bool areHurt = building.IsGuarded && building.npcRefreshTs > 0 && recovers > 0;
        root.Child(caption).Active = areHurt || shown.IsBeingTaken;

        root.Child(caption + "/Des").Active = areHurt;
        root.Child(caption + "/time").Active = areHurt;
        Text(caption + "/time").Value = UIHelper.GetFormatTime(recovers);

        root.Child(caption + "/attack_txt").Active = !areHurt;
        Text(caption + "/attack_txt").Value =
            $"{Localize("Union_Building_Occupy")} {UIStringUtils.CommonFormatTime(building.SurplusOccupyTime)}";
    }

    string StateText(CentralCityInfo building)
    {
        if (!IsOpen && building.SurplusOpenTime > 0)
            return $"{Localize("ERRCODE_cant_open")} {UIHelper.GetFormatTime(building.SurplusOpenTime)}";
        if (!IsOpen) return Localize("ERRCODE_unionwarnotopen");
        if (building.IsAtPeace)
            return $"{Localize("Union_Building_Para5")} {UIStringUtils.CommonFormatTime(building.SurplusProjectTime)}";

        return Localize("Union_Building_Para4");
    }

    void ShowBuilding(CentralCityInfo building, CUnionWarBuilding row)
    {
        Text("Root/BG/Top/Level").Value = LocalizationMgr.Format("MAIL_radar_player_level", row.Level);
        Text("Root/BG/Top/Name").Value = Localize(row.Name);
        UIHelper.SetImage(root.Get<Image>(Content + "Icon/Img"), row.DisplayKey, "AllianceWar");
        root.Child(Content + "Icon/Protect").Active = building.SurplusProjectTime > 0;
        root.Child(Content + "Icon/CantOccupy").Active = !AllianceGameData.I.AllianceWarData.IsBuildingAdjoin(building);
        ShowGains(building, row);

        bool isHeld = building.BuilingOccupyState is not (BuildingOccupyStateEnum.Npc or BuildingOccupyStateEnum.None);
        root.Child(Content + "Coin").Active = isHeld;
        root.Child(Content + "Power").Active = isHeld;
        Text(Content + "Power/Text").Value = UIStringUtils.ExchangeValue(building.power);
    }

    /// <summary>Shows the building's yields for its holder.</summary>
    void ShowGains(CentralCityInfo building, CUnionWarBuilding row)
    {
        Text(Content + "Produce/Text1").Value = UIStringUtils.GetProduceInfoHour(building.Produce);
        Text(Content + "Produce/Text2").Value = LocalizationMgr.Format("Union_War_Hero_Card", row.DropTimes / 60_000);
        UIHelper.SetImage(root.Get<Image>(Content + "Addition/Icon"), row.PropertyIcon, "Hero");
        float bonus = LAllianceAltar.BonusOf(row.Property.FirstOrDefault());
        Text(Content + "Addition/Text").Value = LocalizationMgr.Format(row.Tips, $"{bonus:0.#} %");
    }

    /// <summary>Shows the alliance that is capturing the building or, failing that, its holder.</summary>
    void ShowHolder(CentralCityInfo building)
    {
        var holder = building.currOccupy is { unionID: > 0 } taker ? taker : AllianceWarGameData.HolderOf(building.owner);
        root.Child(Content + "Alliance").Active = !building.IsGuarded && holder != null;
        root.Child(Content + "AllianceEmpty").Active = !building.IsGuarded && holder == null;
        if (holder == null) return;

        UIHelper.SetAllianceFlag(root.Child(Content + "Alliance/IconAllianceSymbol_q5"), holder.flag);
        Text(Content + "Alliance/Name").Value = AllianceWarGameData.NameOf(holder);
        Text(Content + "Alliance/Power/Text").Value = UIStringUtils.ExchangeCostValue(building.power);
    }

    void ShowGuards(CentralCityInfo building, CUnionWarBuilding row)
    {
        bool hasGuards = building.IsGuarded && row.NPCTroop.Count == 2;
        root.Child(Content + "BossInfo").Active = hasGuards;
        if (!hasGuards) return;

        var (name, level, power, full) = WarBuildingView.GuardsOf(building, row);
        Text(Guards + "Title").Value = name;
        Text(Guards + "head_di/level").Value = $"Lv.{level}";
        UIHelper.SetImage(root.Get<Image>(Guards + "head_di/head"), CH<CR8NpcTroopClass>.I(row.NPCTroop[0])?.DisplayKey ?? 0);

        float health = full > 0 ? 100f * power / full : 0;
        root.Get<Slider>(Guards + "Slider").Value = health;
        Text(Guards + "Slider/num").Value = $"{health:F2}%";
        Text(Guards + "Attack/Num").Value = UIStringUtils.ExchangeCostValue(power);

        bool areHurt = health < 100;
        ShortageColor.Show(Text(Guards + "Slider/num"), areHurt);
        ShortageColor.Show(Text(Guards + "Attack/Num"), areHurt);
        root.Child(Guards + "Battle_icon").Active = areHurt;
    }

    void ShowRewards(CentralCityInfo building, CUnionWarBuilding row)
    {
        root.Child(Rewards + "cont1").Active = building.IsGuarded;
        RefreshDamageTop3();
        if (!building.IsGuarded) return;

        RallyRewards.Fill(root.Child(Rewards + "cont1/ItemList_oneself/ViewPort/Content"), CH<CReward>.I(row.NPCWarReward)?.View ?? []);
        int best = CH<CUnionNPCWarReward>.RawList().FirstOrDefault()?.Reward ?? 0;
        RallyRewards.Fill(root.Child(Rewards + "cont1/ItemList_all/ViewPort/Content"), CH<CReward>.I(best)?.View ?? []);
    }

    void ShowButtons(CentralCityInfo building)
    {
        bool mayAttack = IsOpen && !building.IsAtPeace && !building.IsDefendedByUs;
        bool mayDefend = IsOpen && building.IsDefendedByUs;
        Show("RankBtn", IsOpen && !building.IsAtPeace && !building.IsGuarded);
        Show("AttackBtn", mayAttack);
        Show("AssembleBtn", mayAttack);
        Show("GarrisonBtn", mayDefend);
        Show("CollectBtn", false);
        root.Child("Root/BG/Button").Active = mayAttack || mayDefend;

        void Show(string button, bool active) => root.Child(Buttons + button).Active = active;
    }

    Text Text(string path) => root.Get<Text>(path);
}
