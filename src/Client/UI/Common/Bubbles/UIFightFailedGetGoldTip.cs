using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;

namespace UI;

public sealed class UIFightFailedGetGoldTipData : PopupData
{
    /// <summary>The point in the world that the bubble points at.</summary>
    public Vector3 pos;
}

/// <summary>Shows how much of today's consolation gold and experience for lost battles the player has already received.</summary>
[CloseOn(TEventType.ScreenLayoutChanged)]
[Popup("Other/UIFightFailedGetGoldTip")]
public sealed class UIFightFailedGetGoldTip : BasePopup
{
    [PopupField("Touch/Tip")] RectTransform tipRoot;
    [PopupField("Touch/Tip/Arrows")] SceneObject arrowRoot;
    [PopupField("Touch/Tip/Desc/GoldText")] Text goldText;
    [PopupField("Touch/Tip/Desc/slider")] Slider goldBar;
    [PopupField("Touch/Tip/Desc2/GoldText")] Text expText;
    [PopupField("Touch/Tip/Desc2/slider")] Slider expBar;

    public override bool PopBackEnabled => true;

    protected override void OnOpenStart()
    {
        if (Data is not UIFightFailedGetGoldTipData data) return;

        var today = CurrencyGameData.I;
        ShowLimit(goldText, goldBar, today.LoseBattleTotalGold, Dizi.GameLevelMgr.I.GetDailyFightFailedGetGoldLimit());
        ShowLimit(expText, expBar, today.LoseBattleTotalExp, Dizi.GameLevelMgr.I.GetDailyFightFailedGetExpLimit());
        SceneObject.RectTransform.LayoutNow();
        new SpeechBubble(tipRoot, arrowRoot.Children).PointAt(data.pos);
    }

    static void ShowLimit(Text label, Slider bar, long received, float limit)
    {
        label.Value = $"{UIStringUtils.ExchangeValue(received)}/{UIStringUtils.ExchangeValue(limit)}";
        bar.Value = limit > 0 ? received / limit : 1;
    }
}
