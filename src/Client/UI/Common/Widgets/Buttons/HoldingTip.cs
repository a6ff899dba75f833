namespace UI;

/// <summary>Tells players who click a button repeatedly, once, that it can be held.</summary>
sealed class HoldingTip(string setting, string textKey)
{
    const float MaxClickInterval = 1.5f;
    const int ClicksBeforeTip = 3;

    float lastClick;
    int quickClicks;

    public void CountClick()
    {
        quickClicks = Clock.Time - lastClick < MaxClickInterval ? quickClicks + 1 : 1;
        lastClick = Clock.Time;
        if (quickClicks < ClicksBeforeTip || GamePlayerPrefs.GetBoolByRole(setting)) return;

        GamePlayerPrefs.SetByRole(setting, true);
        FloatTips.FloatKey(textKey);
    }
}
