using Dizi.Game.Utils;

namespace Dizi.Tests;

public sealed class PaceTests
{
    [Fact]
    public void A_paused_fight_resumes_at_the_speed_chosen_meanwhile() => Stage.Run(() =>
    {
        GameLevelUtils.SetTimeScale(0);
        GameLevelUtils.SetTimeBaseRate(2);
        Assert.Equal(0, Clock.Scale);

        GameLevelUtils.SetTimeScale(1);
        Assert.Equal(2, Clock.Scale);

        GameLevelUtils.ResetTimeBaseRate();
        Assert.Equal(1, Clock.Scale);
    });
}
