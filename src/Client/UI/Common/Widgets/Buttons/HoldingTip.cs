namespace UI;

/// <summary>Who clicks a button again and again reads once that it can be held.</summary>
/// <param name="key">Where the player's settings say that he has read it.</param>
/// <param name="text">A key.</param>
sealed class HoldingTip(string key, string text)
{
    const float LongestPause = 1.5f;
    const int ClicksUntilTold = 3;

    float lastClick;
    int quickClicks;

    public void CountClick()
    {
        quickClicks = Clock.Time - lastClick < LongestPause ? quickClicks + 1 : 1;
        lastClick = Clock.Time;
        if (quickClicks < ClicksUntilTold || GamePlayerPrefs.GetBoolByRole(key)) return;

        GamePlayerPrefs.SetByRole(key, true);
        FloatTips.FloatKey(text);
    }
}
