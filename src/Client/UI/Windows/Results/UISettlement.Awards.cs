namespace Dizi.UI;

// What happens after the window: the stage's award is shown or, after a defeat, the loot flies to its counters.
public sealed partial class UISettlement
{
    const int CardAwardStage = 15, LastStageOfFirstEra = 20;

    protected override void OnWindowLeft()
    {
        // The player may have switched a series on and off again during the fight.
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
        shownTotal = EndsSeries ? ShowHangUpTotalAward(isQuit: false) : null;
        OfferPack();
    }

    static void OfferPack()
    {
        if (MenuOepnUtils.CheckFuncOpenState("Unlock_FirstPay_1", isFirst: true) && AutoOpenMgr.I.TryOpen(0, max: 1))
            PopupManager.I.ShowPanel<UIGiftPopupPop>();
    }

    /// <summary>Shows the stage's award. Chests are opened before returning to the main screen; all other awards are shown there.</summary>
    void SwitchChapterAwardInfo(CLevel stage)
    {
        int? chest = ChestOf(stage.AwardKind);
        bool hasAward = stage.Award.Count > 0;
        if (chest != null && hasAward)
        {
            ShowRewardBox(stage, chest.Value);
            return;
        }

        if (_hideMode == UISettlementHideMode.BackToMain) BackToMainUI();
        if (chest != null)
            ShowAwardPopup(stage);
        else if (stage.AwardKind == AwardKind.City)
            PopupManager.I.ShowPanel<UIChapterCityShow>(new UIChapterAwardData { levelCfg = stage });
        else if (stage.AwardKind == AwardKind.Soldier && hasAward)
            ShowSoldierUnlock(stage);
    }

    /// <summary>Shows the full award, followed by the window that introduces the soldier.</summary>
    static void ShowSoldierUnlock(CLevel stage) => PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData
    {
        rewards = GameUtils.ConvertType(stage.Award),
        flyAssets = false,
        callBack = () => PopupManager.I.ShowPanel<UIChapterHeroShow>(new UIChapterAwardData { levelCfg = stage }),
    });

    /// <summary>Look of the chest for this type of award; null if there is no chest.</summary>
    static int? ChestOf(AwardKind kind) => kind switch
    {
        AwardKind.SilverChest => 2,
        AwardKind.GoldChest => 3,
        AwardKind.Hero or AwardKind.Boss => 4, // a royal chest
        _ => null,
    };

    void ShowRewardBox(CLevel stage, int chest)
    {
        UIHelper.ShowReward(GameUtils.ConvertType(stage.Award), chest, () =>
        {
            BackToMainUI();
            PopupManager.I.ShowPanel<UIChapterBoxAwardPop>(
                new UIChapterAwardData { levelCfg = stage, callBackFn = () => ShowAwardPopup(stage) });
        });
    }

    static void ShowAwardPopup(CLevel stage)
    {
        if (stage.Id == CardAwardStage)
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
