namespace Testing;

public sealed class IdleGuideTests
{
    [Theory]
    [InlineData(2, "Menu/Skill", "BuildingTouch_5", "BtnFreeOne")]
    [InlineData(3, "Menu/Skill", "ActivityBtn/Button")]
    public void Who_stops_playing_is_led_to_something_that_is_free(int hint, params string[] way) => Play.AtStage(17, game =>
    {
        foreach (var row in CH<CAiGuide>.RawList().Where(row => row.Id != hint)) row.MaxTimes = 0;

        game.Within(150, () => UIGuid.HaveWakeGuid());
        foreach (string target in way) new LevelScreen(game).FollowGuide(target);
    });
}
