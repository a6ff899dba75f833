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

    public override bool PopBackEnabled => true;

    protected override void OnOpenStart()
    {
        if (Data is not UIFightFailedGetGoldTipData data) return;

        var today = Dizi.Game.Data.GameData.CurrencyData;
        ShowLimit("Desc", today.LoseBattleTotalGold, Dizi.GameLevelMgr.I.GetDailyFightFailedGetGoldLimit());
        ShowLimit("Desc2", today.LoseBattleTotalExp, Dizi.GameLevelMgr.I.GetDailyFightFailedGetExpLimit());
        Place(data.pos);
    }

    void ShowLimit(string line, long received, float limit)
    {
        tipRoot.SceneObject.Get<Text>(line + "/GoldText").Value = $"{UIStringUtils.ExchangeValue(received)}/{UIStringUtils.ExchangeValue(limit)}";
        tipRoot.SceneObject.Get<Slider>(line + "/slider").Value = limit > 0 ? received / limit : 1;
    }

    /// <summary>Beside a point near the left or right rim, above one near the bottom, and below any other.</summary>
    void Place(Vector3 worldPoint)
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
