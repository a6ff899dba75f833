namespace UI;

/// <summary>Tells players who click a button repeatedly, once, that it can be held.</summary>
sealed class HoldingTip(string setting, string textKey)
{
    const float LongestPause = 1.5f;
    const int ClicksUntilTold = 3;

    float lastClick;
    int quickClicks;

    public void CountClick()
    {
        quickClicks = Clock.Time - lastClick < LongestPause ? quickClicks + 1 : 1;
        lastClick = Clock.Time;
        if (quickClicks < ClicksUntilTold || GamePlayerPrefs.GetBoolByRole(setting)) return;

        GamePlayerPrefs.SetByRole(setting, true);
        FloatTips.FloatKey(textKey);
    }
}
