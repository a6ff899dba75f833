namespace UI;

public sealed class UIDragonNestGuardPopupData : MapEntityPopupData
{
    public CR8NpcTroopClass config = null!;
}

/// <summary>The guard of a dragon's nest, with its remaining power, the rewards for damaging it, and the top damage dealers.</summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
[Popup("Map/UIDragonNestGuard")]
public sealed class UIDragonNestGuardPopup : HistoricPopup
{
    const string Content = "Root/BG/Content/";
    const string Rank = Content + "Reward_cont/hurt_rank/";
    const string Rewards = Content + "Reward_cont/reward/";
    const int MaxShownRank = 1000;

    [PopupField("Root/BG/Top/Name/Level")] Text bossNameTx;
    [PopupField(Content + "BossInfo/timeTx")] Text powerRecoverTx;
    [PopupField(Content + "BossInfo/Slider")] Slider bossPowerSlider;
    [PopupField(Content + "BossInfo/Slider/num")] Text bossPowerTx;
    [PopupField(Rewards + "ItemList_oneself/ViewPort/Content")] SceneObject rewardContent1;
    [PopupField(Rewards + "ItemList_all/ViewPort/Content")] SceneObject rewardContent2;
    [PopupField(Rank + "rank")] SceneObject rankNode;
    [PopupField(Rank + "Empty")] SceneObject emptyNode;
    [PopupField(Rank + "self_rank_tx")] Text selfRankTx;
    [PopupField("Root/BG/Top")] MapEntityPart guard;
    [PopupField("Root/BG/Button/BtnGroup")] RectTransform buttons;
    [PopupField("Root/BG/Button/BtnGroup/AssembleBtn")] SceneObject rallyButton;
    [PopupField("Root/AutomaticBtn")] AutoRallyButton autoRally;

    /// <summary>Right offset of the buttons, which leaves room for the one that opens the automatic rallies.</summary>
    float offsetForAutoRally;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.ALLMask;
    public override bool PopBackEnabled => true;

    UIDragonNestGuardPopupData Target => (UIDragonNestGuardPopupData)Data!;
    int Level => guard.Entity?.NpcTroop?.level ?? 1;

    protected override void OnLoad()
    {
        sceneObject.Child("Black").OnClick(Hide);
        sceneObject.Child("Root/BG/Top/InfoBtn").OnClick(() =>
            PopupManager.I.ShowDialog<UIActivityRules>(new UIActivityRuleData { rules = "Nest_Guard_text_14" }));
        sceneObject.Child(Rewards + "button").OnClick(() =>
            PopupManager.I.ShowPanel<UIDragonNestGuardRewardPopUp>(new UIDragonNestGuardRewardPopupData { bossLv = Level }));
        sceneObject.Child(Rank + "button").OnClick(() => Leave(ShowRanking));
        sceneObject.Child("Root/BG/Button/BtnGroup/AttackBtn").OnClick(() => Leave(Attack));
        rallyButton.OnClick(() => Leave(id => RallyOrders.Start(id, power: 0)), unless: () => MenuOepnUtils.RallyLockReason);
        offsetForAutoRally = buttons.OffsetMax.X;
    }

    protected override void OnShown()
    {
        Refresh();
        buttons.OffsetMax = buttons.OffsetMax with { X = RallyOrders.CanAutoRally ? offsetForAutoRally : 0 };
        bossNameTx.Value = Target.config.Name;

        int rewardForBest = AllianceWarGameData.GetNestGuardRewardCfgByLv(Level).FirstOrDefault()?.Reward ?? 0;
        RallyRewards.Fill(rewardContent1, CH<CReward>.I(MetaConfig.Monster_Kill_Reward)?.View ?? []);
        RallyRewards.Fill(rewardContent2, CH<CReward>.I(rewardForBest)?.View ?? []);

        ShowTop3List();
        ShowPower();
        Every(1, ShowPower);
    }

    /// <summary>Requests the ranking, since the guard may just have been damaged.</summary>
    public override void Refresh() => RankNewMgr.I.ReqRankList(RankTypeCcityGuard, id: guard.Id);

    [PopupEvent(TEventType.DragonNestGuardRankUpdate)]
    void ShowTop3List()
    {
        var best = RankNewMgr.I.GetRankItems(RankTypeCcityGuard, showTop: true, guard.Id);
        rankNode.Active = best.Count > 0;
        emptyNode.Active = best.Count == 0;
        selfRankTx.Value = best.Count > 0 ? OwnRankText() : "";

        UIHelper.FillSlots(UIHelper.NumberedNodes(rankNode, "", 3), best, (node, entry) =>
        {
            node.Get<Text>("name").Value = RankNewMgr.GetName(entry, RankTypeCcityGuard);
            node.Get<Text>("Attack/Num").Value = $"-{entry.score}";
            RankNewMgr.ShowAvatar(new PlayerIconWidget(node.Child("Head_q5")), entry);
        });
    }

    static string OwnRankText() => RankNewMgr.I.GetSelfRank(RankTypeCcityGuard) switch
    {
        null or { score: < 1 } => LocalizationMgr.Get("Nest_Guard_text_13"),
        { place: > MaxShownRank } => LocalizationMgr.Format("Nest_Guard_text_12", $"{MaxShownRank}+"),
        { } own => LocalizationMgr.Format("Nest_Guard_text_12", own.place),
    };

    /// <summary>Shows the guard's remaining power, and when it will have recovered from the last attack.</summary>
    void ShowPower()
    {
        if (guard.Entity?.NpcTroop is not { } troop)
        {
            powerRecoverTx.Value = "";
            return;
        }

        int full = TableSet.Current.MonsterPower(troop.npcTroopID, troop.level);
        bossPowerSlider.Value = full > 0 ? 100f * troop.power / full : 0;
        bossPowerTx.Value = UIStringUtils.ExchangeCostValue(troop.power);
        ShortageColor.Show(bossPowerTx, troop.power < full);
        ShowRecovery(troop);
    }

    void ShowRecovery(NpcTroopInfo troop)
    {
        long left = (troop.recoverStamp + MetaConfig.Monster_Resume_Countdown) * 1000 - GameTime.Time;
        bool isWeak = troop.recoverStamp > 0 && left > 0;
        powerRecoverTx.SceneObject.Parent!.Active = isWeak;
        string caption = LocalizationMgr.Get("Union_War_Week_Reinforce_Time");
        powerRecoverTx.Value = isWeak ? $"<color=#FF0000>{caption}</color> {UIHelper.GetFormatTime(left)}" : "";
    }

    static void ShowRanking(long guardId) =>
        PopupManager.I.ShowPanel<UIDragonNestGuardDamageRankPopUp>(new UIDragonNestGuardDamageRankPopUpData { EntityId = guardId });

    static void Attack(long guardId) => MarchOrders.Give(
        new MarchArgs { targetId = guardId, act = MarchActAttack, isCampAfterHunt = LMapEntityPlayerTroop.IsCampAfterHunt });

    /// <param name="next">Called with the guard's id.</param>
    void Leave(Action<long> next)
    {
        long id = guard.Id;
        Hide();
        next(id);
    }
}
