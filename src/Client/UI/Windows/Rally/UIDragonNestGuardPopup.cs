using Game.Data;

namespace UI;

public sealed class UIDragonNestGuardPopupData : PopupData
{
    public long entityId;
    public CR8NpcTroopClass config = null!;
}

/// <summary>The guard of a dragon's nest: what is left of its strength, what wearing it down earns, and who has done most so far.</summary>
[OverTab(WORLD, Until = Until.TabClicked)]
[Popup("Map/UIDragonNestGuard")]
public sealed class UIDragonNestGuardPopup : HistoricPopup
{
    const string Content = "Root/BG/Content/", Rank = Content + "Reward_cont/hurt_rank/", Rewards = Content + "Reward_cont/reward/";
    const int ShownPlaces = 1000;

    [PopupField("Root/BG/Top/Name/Level")] Text bossNameTx;
    [PopupField(Content + "BossInfo/timeTx")] Text powerRecoverTx;
    [PopupField(Content + "BossInfo/Slider")] Slider bossPowerSlider;
    [PopupField(Content + "BossInfo/Slider/num")] Text bossPowerTx;
    [PopupField(Rewards + "ItemList_oneself/ViewPort/Content")] SceneObject rewardContent1;
    [PopupField(Rewards + "ItemList_all/ViewPort/Content")] SceneObject rewardContent2;
    [PopupField(Rank + "rank")] SceneObject rankNode;
    [PopupField(Rank + "Empty")] SceneObject emptyNode;
    [PopupField(Rank + "self_rank_tx")] Text selfRankTx;
    [PopupField("Root/AutomaticBtn")] SceneObject automaticBtn;

    readonly AllianceShare share;

    public UIDragonNestGuardPopup() => share = new(() => RallyTargets.Share(Entity), Hide);

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.ALLMask;
    public override bool PopBackEnabled => true;

    UIDragonNestGuardPopupData Target => (UIDragonNestGuardPopupData)Data!;
    EntityInfo? Entity => LMapEntityManager.I.GetEntityInfo(Target.entityId);
    int Level => Entity?.NpcTroop?.level ?? 1;

    protected override void OnLoad()
    {
        sceneObject.Child("Black").OnClick(Hide);
        sceneObject.Child("Root/BG/Top/StarBtn").OnClick(() => RallyTargets.Save(Entity));
        sceneObject.Child("Root/BG/Top/ShareBtn").OnClick(share.Click);
        sceneObject.Child("Root/BG/Top/InfoBtn").OnClick(() => UIMsgBox.Push(
            EMsgBoxType.one_nc, "", LocalizationMgr.Get("Nest_Guard_text_14"), new(LocalizationMgr.Get("MENU_confirm_cap"))));
        sceneObject.Child(Rewards + "button").OnClick(() =>
            PopupManager.I.ShowPanel<UIDragonNestGuardRewardPopUp>(new UIDragonNestGuardRewardPopupData { bossLv = Level }));
        sceneObject.Child(Rank + "button").OnClick(() => Leave(id =>
            PopupManager.I.ShowPanel<UIDragonNestGuardDamageRankPopUp>(new UIDragonNestGuardDamageRankPopUpData { EntityId = id })));
        sceneObject.Child("Root/BG/Button/BtnGroup/AttackBtn").OnClick(() => Leave(id =>
            UIMainPopup.I?.StartDispatchTroop(new MarchArgs { targetId = id, act = MarchAct.MarchActAttack, isCampAfterHunt = LMapEntityPlayerTroop.IsCampAfterHunt })));
        sceneObject.Child("Root/BG/Button/BtnGroup/AssembleBtn").OnClick(() => Leave(id => RallyTargets.Start(id, power: 0)));
    }

    protected override void OnShown()
    {
        RankNewMgr.I.ReqRankList(RankType.RankTypeCcityGuard, 0, Target.entityId);
        bossNameTx.Value = LocalizationMgr.Get(Target.config.LcName?.Txt ?? "");
        RallyRewards.Fill(rewardContent1, CH<CReward>.I((int)MetaConfig.Monster_Kill_Reward)?.View ?? []);
        RallyRewards.Fill(rewardContent2, CH<CReward>.I(AllianceWarGameData.GetNestGuardRewardCfgByLv(Level).FirstOrDefault()?.Reward ?? 0)?.View ?? []);
        RallyTargets.ShowAutoRally(automaticBtn);
        ShowTop3List();
        ShowPower();
        Every(1, ShowPower);
    }

    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void OnRoomsKnown() => share.OnRoomsKnown();

    [PopupEvent(TEventType.AutoRallyInfoRefresh)]
    void ShowAutoRally() => RallyTargets.ShowAutoTime(automaticBtn);

    [PopupEvent(TEventType.DragonNestGuardRankUpdate)]
    void ShowTop3List()
    {
        var best = RankNewMgr.I.GetRankItems(RankType.RankTypeCcityGuard, showTop: true, Target.entityId);
        rankNode.Active = best.Count > 0;
        emptyNode.Active = best.Count == 0;
        selfRankTx.Value = best.Count == 0 ? "" : RankNewMgr.I.GetSelfRank(RankType.RankTypeCcityGuard) switch
        {
            null or { score: < 1 } => LocalizationMgr.Get("Nest_Guard_text_13"),
            { place: > ShownPlaces } => LocalizationMgr.Format("Nest_Guard_text_12", $"{ShownPlaces}+"),
            { } own => LocalizationMgr.Format("Nest_Guard_text_12", own.place),
        };

        for (int place = 0; place < 3; place++)
        {
            var node = rankNode.Child($"{place + 1}");
            node.Active = place < best.Count;
            if (!node.Active) continue;

            node.Get<Text>("name").Value = RankNewMgr.GetName(best[place], RankType.RankTypeCcityGuard);
            node.Get<Text>("Attack/Num").Value = $"-{UIStringUtils.ExchangeValue(best[place].score, 1)}";
            RankNewMgr.ShowHead(new PlayerIconWidget(node.Child("Head_q5")), best[place]);
        }
    }

    /// <summary>It has its strength back some time after the last attack.</summary>
    void ShowPower()
    {
        if (Entity?.NpcTroop is not { } troop)
        {
            powerRecoverTx.Value = "";
            return;
        }

        int full = TableSet.Current.MonsterPower(troop.npcTroopID, troop.level);
        bossPowerSlider.Value = full > 0 ? 100f * troop.power / full : 0;
        bossPowerTx.Value = UIStringUtils.ExchangeCostValue(troop.power);

        long left = (troop.recoverStamp + (long)MetaConfig.Monster_Resume_Countdown) * 1000 - GameTime.Time;
        bool isWeak = troop.recoverStamp > 0 && left > 0;
        powerRecoverTx.SceneObject.Parent!.Active = isWeak;
        powerRecoverTx.Value = isWeak ? $"{LocalizationMgr.Get("Union_War_Week_Reinforce_Time")} {UIHelper.GetFormatTime(left)}" : "";
    }

    void Leave(Action<long> next)
    {
        long id = Target.entityId;
        Hide();
        next(id);
    }
}

public sealed class UIDragonNestGuardDamageRankPopUpData : PopupData
{
    public long EntityId;
}

/// <summary>All who have hurt a nest's guard, best first.</summary>
[Popup("Map/UIDragonNestGuardRewardDamageRank")]
public sealed class UIDragonNestGuardDamageRankPopUp : HistoricPopup
{
    [PopupField("Root/Title/CloseBtn")] SceneObject closeBtn;
    [PopupField("Root/Top/name")] Text npcNameTx;
    [PopupField("Root/Top/head_di/level")] Text npcLvTx;
    [PopupField("Root/Top/Slider/ExpSlider")] Slider npcSlider;
    [PopupField("Root/Top/Slider/Group/possess")] Text npcPowerTx1;
    [PopupField("Root/Top/Slider/Group/reduce")] Text npcPowerTx2;
    [PopupField("Root/RankList")] SkelnLoopListView loopListView;
    [PopupField("Root/Nobody")] SceneObject nobody;

    long EntityId => ((UIDragonNestGuardDamageRankPopUpData)Data!).EntityId;

    public override bool PopBackEnabled => true;

    protected override void OnLoad() => closeBtn.OnClick(Hide);

    protected override void OnShown()
    {
        ShowRanking();
        if (LMapEntityManager.I.GetEntityInfo(EntityId)?.NpcTroop is not { } troop) return;

        int full = TableSet.Current.MonsterPower(troop.npcTroopID, troop.level);
        npcLvTx.Value = $"Lv.{troop.level}";
        npcNameTx.Value = LocalizationMgr.Get(CH<CR8NpcTroopClass>.I(troop.npcTroopID)?.LcName?.Txt ?? "");
        npcSlider.Value = full > 0 ? (float)troop.power / full : 0;
        npcPowerTx1.Value = UIStringUtils.ExchangeCostValue(full);
        npcPowerTx2.Value = troop.power < full ? $"(-{UIStringUtils.ExchangeCostValue(full - troop.power)})" : "";
    }

    [PopupEvent(TEventType.DragonNestGuardRankUpdate)]
    void ShowRanking()
    {
        var ranking = RankNewMgr.I.GetAllRankItems(RankType.RankTypeCcityGuard, EntityId);
        nobody.Active = ranking.Count == 0;
        loopListView.SetRows(ranking.Count, (row, index) => DamageRow.Fill(row, ranking[index], index + 1));
    }
}

/// <summary>A place in a ranking of damage.</summary>
static class DamageRow
{
    public static void Fill(SceneObject row, RankItem entry, int place)
    {
        bool hasMedal = place <= 3;
        row.Child("RankIcon").Active = hasMedal;
        row.Child("RankText").Active = !hasMedal;
        row.Get<Text>("RankText").Value = $"{place}";
        for (int medal = 1; medal <= 3; medal++) row.Child($"RankIcon/{medal}").Active = medal == place;

        row.Child("Self").Active = entry.ID == LPlayer.I.PlayerID;
        row.Get<Text>("Name").Value = RankNewMgr.GetPlayerName(entry) ?? "";
        row.Get<Text>("Alliance_name").Value = RankNewMgr.GetAllianceName(entry) ?? "";
        row.Get<Text>("Attack/Num").Value = UIStringUtils.ExchangeCostValue(entry.score);
        UIHelper.SetAllianceFlag(row.Child("IconAllianceSymbol_q5"), RankNewMgr.GetAllianceFlag(entry));
        RankNewMgr.ShowHead(new PlayerIconWidget(row.Child("Head_q5")), entry);
    }
}

public sealed class UIDragonNestGuardRewardPopupData : PopupData
{
    public int bossLv = 1;
}

/// <summary>What wearing down a nest's guard earns: for each attack, and by place at the end.</summary>
[Popup("Map/UIDragonNestGuardReward")]
public sealed class UIDragonNestGuardRewardPopUp : HistoricPopup
{
    const string Content = "Root/Animation/content/";

    [PopupField(Content + "list")] SkelnLoopListView loopListView;
    [PopupField(Content + "AllianceReward_di/Content")] SceneObject topRewardContent;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    protected override void OnLoad() => sceneObject.Child(Content + "Title/Title/CloseBtn").OnClick(Hide);

    protected override void OnShown()
    {
        RallyRewards.ShowCells(topRewardContent, (int)MetaConfig.Monster_Kill_Reward);
        var rows = AllianceWarGameData.GetNestGuardRewardCfgByLv((Data as UIDragonNestGuardRewardPopupData)?.bossLv ?? 1);
        loopListView.SetRows(rows.Count, (row, index) => FillRow(row, rows[index], index + 1));
    }

    static void FillRow(SceneObject row, CNestGuardRewardGrad band, int place)
    {
        bool hasMedal = band.Rank is [<= 3, _] && band.Rank[0] == band.Rank[1];
        row.Child("Rankicon").Active = hasMedal;
        row.Child("RankText").Active = !hasMedal;
        row.Get<Text>("RankText").Value = LocalizationMgr.Get(band.RewardGrade);
        for (int medal = 1; medal <= 3; medal++) row.Child($"Rankicon/{medal}").Active = medal == place;
        RallyRewards.ShowCells(row.Child("Content"), band.Reward);
    }
}
