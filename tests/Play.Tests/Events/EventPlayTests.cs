using DeepUI;
using LocalServer;
using Logic;
using UI;
using Xunit;

namespace Testing.Events;

/// <summary>The player's events, from the button on the main screen.</summary>
public sealed class EventPlayTests
{
    const string Pages = "Root/Content/Pages/", Banner = "Root/Content/Banner/";
    const double Day = 86_400;

    [Fact]
    public void The_sign_in_pays_and_shows_the_next_present() => Play.AtStage(17, game =>
    {
        Assert.True(game.IsShown("ActivityBtn/red"));
        game.Click("ActivityBtn/Button");
        game.Within(3, () => game.IsShown(Pages + "UIActivityServenDaysSignIn/Day1/CanGet/Button"));
        game.Seconds(1);

        game.Click(Pages + "UIActivityServenDaysSignIn/Day1/CanGet/Button");
        game.Within(3, () => PopupManager.I.FindPopup<UIGetRewardList>()?.IsShow == true);

        Assert.True(game.IsShown(Pages + "UIActivityServenDaysSignIn/Day1/Gray"));
        Assert.Equal(0, ActivityMgr.I.GetRedNum());
    }, window: true);

    [Fact]
    public void Tour_of_the_pages() => Play.AtStage(33, game =>
    {
        foreach (int daysLater in (int[])[0, 7, 3, 6, 3, 2])
        {
            if (daysLater > 0)
            {
                AutoOpenMgr.SkipToday();
                game.Restart(daysLater * Day);
                game.UntilHud();
            }
            UIActivityMain.Open(null);
            game.Seconds(1.5f);
            foreach (var activity in ActivityMgr.I.Activities)
            {
                if (daysLater > 0 && activity.Brief.ActvInfo!.order != 1_000_850) continue;

                UIActivityMain.ShowActivity(activity.Id);
                game.Seconds(1.5f);
                Tour.Add($"event-{(ActivityType)activity.Brief.ActvInfo!.Type}");
            }
        }
    }, window: true);
}
