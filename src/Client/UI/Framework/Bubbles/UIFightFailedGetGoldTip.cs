namespace UI;

public sealed class UIFightFailedGetGoldTipData : PopupData
{
    /// <summary>The point of the world that the bubble marks.</summary>
    public Vector3 pos;
}

/// <summary>Shows how much of the day's consolation for lost battles the player has had.</summary>
[Popup("Other/UIFightFailedGetGoldTip")]
public sealed class UIFightFailedGetGoldTip : BasePopup
{
    /// <summary>From the point to the tip of the arrow.</summary>
    const float Gap = 28;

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

        var today = Dizi.Game.Data.GameData.CurrencyData;
        ShowLimit(goldText, goldBar, today.LoseBattleTotalGold, Dizi.GameLevelMgr.I.GetDailyFightFailedGetGoldLimit());
        ShowLimit(expText, expBar, today.LoseBattleTotalExp, Dizi.GameLevelMgr.I.GetDailyFightFailedGetExpLimit());
        TipLimit(data.pos);
    }

    static void ShowLimit(Text label, Slider bar, long received, float limit)
    {
        label.Value = $"{UIStringUtils.ExchangeValue(received)}/{UIStringUtils.ExchangeValue(limit)}";
        bar.Value = limit > 0 ? received / limit : 1;
    }

    /// <summary>Beside a point near the left or right rim, above one near the bottom, and below any other.</summary>
    void TipLimit(Vector3 worldPoint)
    {
        SceneObject.RectTransform.LayoutNow();
        var bubble = new SpeechBubble(tipRoot, arrowRoot.Children);
        var point = bubble.Locate(worldPoint);
        var (side, away) = (point / SceneObject.RectTransform.Size) switch
        {
            { X: < -.25f } => (ArrowDir.Left, Vector2.UnitX),
            { X: > .25f } => (ArrowDir.Right, -Vector2.UnitX),
            { Y: < -1 / 6f } => (ArrowDir.Down, Vector2.UnitY),
            _ => (ArrowDir.Top, -Vector2.UnitY),
        };
        bubble.PointAt(point + away * Gap, side, new(2 * Gap));
    }
}
