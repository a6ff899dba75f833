namespace UI;

/// <summary>Sells the paid side of a battle pass, either for diamonds or as a pack from the store.</summary>
static class BattlePassSale
{
    /// <summary>Values of the pass's type.</summary>
    public const int ForDiamonds = 1, WithPack = 2;

    /// <param name="atOnce">Paid rewards for the steps already reached, which can be claimed as soon as the pass has been bought.</param>
    public static void Offer(long actId, List<TypIDVal> atOnce)
    {
        if (ActivityGameData.I.GetActvBattlePassById(actId) is not { isUnlockPurchase: false } pass) return;
        if (MessageMgr.IsAnswerPending(typeof(ActvUnlockPurchaseAck))) return;

        if (pass.type == ForDiamonds)
        {
            string question = pass.PL is [] ? "Battlepass_question_ahead" : "Battlepass_question";
            UIHelper.CostGoldToDo(
                () => ActivityGameData.I.ActvUnlockPurchaseReq(pass.contentID, actId), pass.unLockCost,
                LocalizationMgr.Get("Battlepass_pay_brand"), LocalizationMgr.Format(question, pass.unLockCost));
        }
        else if (GiftGameData.I.GetPeriodGiftData(pass.unLockCost) is { } gift)
        {
            PopupManager.I.ShowPanel<UIGiftInfoPop>(new UIGiftInfoPopData { gift = gift, rewards = atOnce is [] ? null : atOnce });
        }
    }
}
