using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

/// <summary>
/// Explains why the automatic series isn't available. If its time is used up, clicking leads to the monthly cards in the shop.
/// </summary>
public sealed class LevelHangUpTips(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("button")] SceneObject hangUpTipsBtn;
    [PopupField("txt")] Text hangUpTipsText;

    static LevelGameData Runs => LevelGameData.I;

    public void ShowHangUpTips()
    {
        BoardFeedback.ShowRefusal();
        rootObj.Active = true;
        hangUpTipsBtn.Active = Runs.HangUpExpired;
        string reason = Runs.HangUpExpired ? "Autoplay_Tips"
            : Runs.IsHangUpSuspended ? "Autoplay_Rest_Tips"
            : "Autoplay_Max_Tips";
        hangUpTipsText.Value = LocalizationMgr.Get(reason);
    }

    public void HideHangUpTips() => rootObj.Active = false;

    /// <returns>False if the hint wasn't visible.</returns>
    public bool Fold()
    {
        bool isOpen = rootObj.IsActiveInScene;
        HideHangUpTips();
        return isOpen;
    }

    /// <summary>Hides the hint when the player clicks outside it.</summary>
    public override void OnUpdate(float deltaTime)
    {
        if (rootObj.Active && Input.PointerUp && !UIHelper.IsUnderPointer(rootObj.RectTransform))
            HideHangUpTips();
    }

    protected override void OnInit() => rootObj.OnClick(HangUpTipsGoto);

    void HangUpTipsGoto()
    {
        HideHangUpTips();
        if (hangUpTipsBtn.Active && MenuOepnUtils.CheckFuncOpenState("Unlock_Shop_1", isShowFalseTips: true))
            ShopMgr.I.OpenGiftPanel(ShopTabEnum.MonthCard, isSingle: true);
    }
}
