using Game.Data;

namespace UI;

public sealed class UIAllianceWarNpcDamageRankData : PopupData
{
    /// <summary>The building.</summary>
    public CentralCityInfo? Obj;

    public bool canAttack, canAssemble;
}

/// <summary>All who have done damage at an area's building, best first, under its guards or its holder.</summary>
[Popup("AllianceWar/UIAllianceWarNpcDamageRank")]
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UIAllianceWarNpcDamageRank : HistoricPopup
{
    const string Top = "Root/Top/", Buttons = "Root/Button/BtnGroup/";

    [PopupField("Root/RankList")] SkelnLoopListView loopListView;
    [PopupField("Root/Nobody")] SceneObject nobody;
    [PopupField(Top + "name")] Text npcName;
    [PopupField(Top + "head_di")] SceneObject npcLevel;
    [PopupField(Top + "Slider")] SceneObject npcPower;
    [PopupField(Top + "IconAllianceSymbol_q5")] SceneObject flag;
    [PopupField(Top + "Aliiance_name")] Text allianceName;
    [PopupField(Top + "Power")] SceneObject alliancePower;

    public override bool PopBackEnabled => true;

    UIAllianceWarNpcDamageRankData Target => (UIAllianceWarNpcDamageRankData)Data!;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Title/CloseBtn").OnClick(Hide);
        sceneObject.Child(Buttons + "Attack").OnClick(() => Leave(WarBuildingView.Attack));
        sceneObject.Child(Buttons + "Assemble").OnClick(() => Leave(building => RallyTargets.Start(building.entityID, building.power)));
    }

    protected override void OnShown()
    {
        ShowRankInfo();
        if (Target.Obj is not { BuildingCfg: { } row } building) return;

        bool isNpc = building.BuilingOccupyState == BuildingOccupyStateEnum.Npc && row.NPCTroop.Count == 2;
        npcName.SceneObject.Active = npcLevel.Active = npcPower.Active = isNpc;
        flag.Active = allianceName.SceneObject.Active = alliancePower.Active = !isNpc;
        if (isNpc)
            ShowBossInfo(building, row);
        else
            ShowAllianceInfo(building);

        sceneObject.Child(Buttons + "Attack").Active = Target.canAttack;
        sceneObject.Child(Buttons + "Assemble").Active = Target.canAssemble;
    }

    [PopupEvent(TEventType.AllianceWarDamageRankUpdate)]
    void ShowRankInfo()
    {
        var ranking = RankNewMgr.I.GetAllRankItems(RankType.RankTypeUnionWarDamage, Target.Obj?.cfgID ?? 0);
        nobody.Active = ranking.Count == 0;
        loopListView.SetRows(ranking.Count, (row, index) => DamageRow.Fill(row, ranking[index], index + 1));
    }

    void ShowBossInfo(CentralCityInfo building, CUnionWarBuilding row)
    {
        var (name, level, full, power) = WarBuildingView.GuardsOf(building, row);
        npcName.Value = name;
        npcLevel.Get<Text>("level").Value = $"Lv.{level}";
        npcPower.Get<Slider>("ExpSlider").Value = full > 0 ? (float)power / full : 0;
        npcPower.Get<Text>("Group/possess").Value = UIStringUtils.ExchangeCostValue(full);
        npcPower.Get<Text>("Group/reduce").Value = power < full ? $"(-{UIStringUtils.ExchangeCostValue(full - power)})" : "";
    }

    /// <summary>Here whose land it is comes before who is taking it.</summary>
    void ShowAllianceInfo(CentralCityInfo building)
    {
        var holder = AllianceWarGameData.HolderOf(building.owner) ?? (building.currOccupy is { unionID: > 0 } taker ? taker : null);
        flag.Active = holder != null;
        if (holder != null) UIHelper.SetAllianceFlag(flag, holder.flag);
        allianceName.Value = holder == null ? LocalizationMgr.Get("Player_infos_file_null") : WarBuildingView.NameOf(holder);
        alliancePower.Get<Text>("tx").Value = holder == null ? "0" : UIStringUtils.ExchangeCostValue(building.power);
    }

    void Leave(Action<CentralCityInfo> next)
    {
        if (Target.Obj is not { } building) return;

        Hide();
        WarBuildingView.AutoLookTarget(building, () => next(building));
    }
}

public sealed class UIAllianceWarNpcRewardData : PopupData
{
    public int rewardCfgId;
}

/// <summary>What beating an area's guards brings: to everybody who has fought them, and by place.</summary>
[Popup("AllianceWar/UIAlliancewarKillReward")]
public sealed class UIAllianceWarNpcReward : HistoricPopup
{
    const string Content = "Root/Animation/content/";

    [PopupField(Content + "list")] SkelnLoopListView loopListView;
    [PopupField(Content + "AllianceReward_di/Content")] SceneObject topRewards;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    protected override void OnLoad() => sceneObject.Child(Content + "Title/Title/CloseBtn").OnClick(Hide);

    protected override void OnShown()
    {
        RallyRewards.ShowCells(topRewards, (Data as UIAllianceWarNpcRewardData)?.rewardCfgId ?? 0);
        var places = CH<CUnionNPCWarReward>.RawList();
        loopListView.SetRows(places.Count, (row, index) =>
        {
            bool hasMedal = index < 3;
            row.Child("Rankicon").Active = hasMedal;
            row.Child("RankText").Active = !hasMedal;
            row.Get<Text>("RankText").Value = $"{index + 1}";
            for (int medal = 1; medal <= 3; medal++) row.Child($"Rankicon/{medal}").Active = medal == index + 1;
            RallyRewards.ShowCells(row.Child("Content"), places[index].Reward);
        });
    }
}
