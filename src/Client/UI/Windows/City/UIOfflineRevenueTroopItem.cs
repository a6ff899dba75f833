namespace UI;

public enum TroopItemEnum { Locked, Add, Hero }

/// <summary>A slot for a line-up that gathers while the player is away. It is for sale, empty, or shows the line-up's leader.</summary>
public sealed class UIOfflineRevenueTroopItem : UIGridItem
{
    public SceneObject lockedGa, addGa, heroGa;
    public Image heroIcon, heroQuality, heroType;
    public Text heroTroopNum, heroLevel;

    public TroopItemEnum curTroopState { get; private set; }
    public int curIndex { get; private set; }

    /// <param name="troopID">0 for none.</param>
    public void InitData(int index, long troopID, bool locked)
    {
        var leader = troopID > 0 ? LineUpGameData.I.GetLineUpDataById(troopID)?.heroes.FirstOrDefault() : null;
        var hero = HeroGameData.I.GetHeroById(leader?.heroID ?? 0);
        if (troopID > 0 && hero == null) D.Error("找不到上阵的英雄{0}", troopID);

        curIndex = index;
        curTroopState = hero != null ? TroopItemEnum.Hero
            : locked ? TroopItemEnum.Locked
            : TroopItemEnum.Add;
        lockedGa.Active = locked;
        addGa.Active = curTroopState == TroopItemEnum.Add;
        heroGa.Active = hero != null;
        if (leader == null || hero?.HeroCfg is not { } row) return;

        heroTroopNum.Value = $"{leader.index + 1}";
        heroLevel.Value = LocalizationMgr.Format("LV_offline", hero.Level);
        UIHelper.SetImage(heroIcon, row.Icon1, "NewItem");
        UIHelper.SetQualityPaper(heroQuality, row.HeroType);
        UIHeroNewUtils.SetSoldierKind(heroType, row.SoldiersType);
    }

    protected override void OnStart() => SceneObject.OnClick(() =>
    {
        switch (curTroopState)
        {
            case TroopItemEnum.Hero: ExplainGathering(); break;
            case TroopItemEnum.Add: FloatTips.FloatKey("OfflineLimit3"); break;
            case TroopItemEnum.Locked: OfferSlot(); break;
        }
    });

    static void OfferSlot()
    {
        int owned = LOfflineRevenue.I.offlineData.slotCount;
        if (owned >= MetaConfig.OfflineQueenOpen)
        {
            FloatTips.FloatKey("ERRCODE_cant_open");
            return;
        }

        int[] prices = MetaConfig.OfflineLimitQueenUnlockPrice;
        int price = prices[Math.Min(owned, prices.Length - 1)];
        string question = LocalizationMgr.Format("OfflineLimit2", price);
        UIHelper.CostGoldToDo(LOfflineRevenue.I.AdventureOfflineBuySlotReq, price, LocalizationMgr.Get("OfflineLimit5"), question);
    }

    void ExplainGathering()
    {
        double bonus = PlayerGameData.I.PropData.GetPropValue(GameConfig.GatherGoldBuffSpeedUpId, isReal: true);
        long hourly = (long)((1 + bonus) * (MetaConfig.GatherSpeed * TimeSpan.MillisecondsPerHour));
        UIBubbleTipsMgr.I.ShowTip(
            LocalizationMgr.Get("UNION_status_gathering"), LocalizationMgr.Format("OfflineLimit4", hourly), 0, Transform);
    }
}
