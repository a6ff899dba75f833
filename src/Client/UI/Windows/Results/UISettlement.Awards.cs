using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

// What follows the window: the stage's award show, or the sum of a series of automatic fights.
public sealed partial class UISettlement
{
    const int StageOfCardAward = 15, LastStageOfFirstEra = 20;

    /// <summary>The looks of the chests out of which a stage's award comes.</summary>
    const int SilverChest = 2, GoldChest = 3, RoyalChest = 4;

    /// <summary>What lies over the main screen since the player has left; null without a series.</summary>
    UIHangUpRewardData? shownSum;

    /// <summary>Whether this was the last of a series of automatic fights. Its loot is shown in the sum of them all.</summary>
    bool EndsSeries => Result.isChangeHangUpState && !Level.IsAutoHangUpBattle;

    /// <summary>Shows all that a series of automatic fights has earned, and ends its count.</summary>
    /// <param name="isQuit">The fight that was given up doesn't count.</param>
    /// <returns>Null when it has earned nothing.</returns>
    public static UIHangUpRewardData? ShowHangUpTotalAward(bool isQuit)
    {
        int gold = Loot.totalHangUpLevelGold;
        int exp = Loot.totalHangUpLevelExp;
        int start = Level.StartHangUpBattleLevel;
        Level.ResetHangUpRun();
        if (start == 0) return null;

        if (isQuit)
        {
            gold = Math.Max(0, gold - Loot.levelGold);
            exp = Math.Max(0, exp - Loot.levelExp);
        }

        var rewards = SumUp(
        [
            .. AwardsSince(start),
            new() { typ = AssetType.Vm, ID = CfgConst.GoldId, val = gold },
            new() { typ = AssetType.Vm, ID = CfgConst.HeroExpId, val = exp },
        ]);
        if (rewards is []) return null;

        var data = new UIHangUpRewardData { rewards = rewards };
        PopupManager.I.ShowPanel<UIHangUpReward>(data);
        return data;
    }

    /// <summary>What the stages from that one up to the current have brought.</summary>
    static IEnumerable<TypIDVal> AwardsSince(int start)
    {
        int won = Math.Max(0, LevelGameData.I.CurrGameLevel - start);
        var stages = Enumerable.Range(start, won).Select(CH<CLevel>.I).OfType<CLevel>();
        return stages.SelectMany(stage => GameUtils.ConvertType(stage.Award));
    }

    /// <summary>One entry for each thing, in the order of their ids.</summary>
    static List<TypIDVal> SumUp(List<TypIDVal> rewards)
    {
        var kinds = rewards.Where(reward => reward.val > 0).GroupBy(reward => reward.ID).OrderBy(kind => kind.Key);
        return [.. kinds.Select(Sum)];

        static TypIDVal Sum(IGrouping<int, TypIDVal> kind) =>
            new() { typ = kind.First().typ, ID = kind.Key, val = kind.Sum(reward => reward.val) };
    }

    protected override void FollowUp()
    {
        // What the player has fought by hand must not turn up in the sum of a later series.
        if (!Result.isChangeHangUpState) Level.ResetHangUpRun();
        if (Result is { isWin: true, isChangeHangUpState: false })
            SwitchChapterAwardInfo(CH<CLevel>.I(Result.curLv) ?? new());
        else if (_hideMode == UISettlementHideMode.BackToMain)
            BackToMainUI();

        if (Result.isWin)
            RestoreOverview();
        else if (!EndsSeries)
            FlyLoot();
    }

    protected override void BackToMainUI()
    {
        base.BackToMainUI();
        shownSum = EndsSeries ? EndSeries() : null;
        OfferPack();
    }

    UIHangUpRewardData? EndSeries()
    {
        // This fight may have been lost, and brought less than has fallen.
        Loot.AddToSeries(Paid.Gold - Result.killedGold, Paid.Exp - Result.killedExp);
        return ShowHangUpTotalAward(isQuit: false);
    }

    static void OfferPack()
    {
        if (MenuOepnUtils.CheckFuncOpenState("Unlock_FirstPay_1", isFirst: true) && AutoOpenMgr.I.TryOpen(0, max: 1))
            PopupManager.I.ShowPanel<UIGiftPopupPop>();
    }

    /// <summary>Leads on when the player has read the sum, which would hide the advice on the next screen.</summary>
    protected override void LeadTo(ImproveWay way)
    {
        if (shownSum != null)
            shownSum.callBack = () => base.LeadTo(way);
        else
            base.LeadTo(way);
    }

    void SwitchChapterAwardInfo(CLevel stage)
    {
        var kind = stage.AwardKind;
        bool hasAward = stage.Award.Count > 0;
        bool isInChest = kind is >= AwardKind.GoldChest and <= AwardKind.Boss;

        if (isInChest && hasAward)
        {
            ShowRewardBox(stage);
            return;
        }

        if (_hideMode == UISettlementHideMode.BackToMain) BackToMainUI();
        if (kind == AwardKind.Soldier && hasAward) ShowSoldierUnlock(stage);
        if (kind == AwardKind.City)
            PopupManager.I.ShowPanel<UIChapterCityShow>(new UIChapterAwardData { levelCfg = stage });
        if (isInChest) Celebrate(stage);
    }

    /// <summary>Shows the whole award, and after it the window that introduces the soldier.</summary>
    static void ShowSoldierUnlock(CLevel stage) => PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData
    {
        rewards = GameUtils.ConvertType(stage.Award),
        flyAssets = false,
        callBack = () => PopupManager.I.ShowPanel<UIChapterHeroShow>(new UIChapterAwardData { levelCfg = stage }),
    });

    void ShowRewardBox(CLevel stage)
    {
        int chest = stage.AwardKind switch
        {
            AwardKind.SilverChest => SilverChest,
            AwardKind.GoldChest => GoldChest,
            _ => RoyalChest,
        };
        UIHelper.ShowReward(GameUtils.ConvertType(stage.Award), chest, () =>
        {
            BackToMainUI();
            PopupManager.I.ShowPanel<UIChapterBoxAwardPop>(
                new UIChapterAwardData { levelCfg = stage, callBackFn = () => Celebrate(stage) });
        });
    }

    static void Celebrate(CLevel stage)
    {
        if (stage.Id == StageOfCardAward)
        {
            PopupManager.I.ShowPanel<UIChapterAwardPopCard>();
        }
        else if (stage.Id == LastStageOfFirstEra)
        {
            PopupManager.I.ShowPanel<UIChapterEra1Finish>();
        }
        else if (stage.UnlockMercenary >= 1 && stage.Id == MenuOepnUtils.GetFuncOpenGameLevel("Hero_System_OpenLevel"))
        {
            PopupManager.I.ShowPanel<UIChapterAwardPopHeroNew>(new UIChapterAwardPopHeroNewData
            {
                heroId = stage.UnlockMercenary,
                SkillDes = LocalizationMgr.Get("Custom_15"),
                PosDes = LocalizationMgr.Get("Custom_16"),
            });
        }
        else
        {
            EventMgr.FireEvent(TEventType.ShowGameChapterBossUI);
        }
    }
}
