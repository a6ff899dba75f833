namespace Testing;

public sealed class IdleGuideTests
{
    [Theory]
    [InlineData(2, "Menu/Skill", "BuildingTouch_5", "BtnFreeOne")]
    [InlineData(3, "Menu/Skill", "ActivityBtn/Button")]
    public void An_idle_player_is_led_to_something_free(int hint, params string[] way) => Play.AtStage(17, game =>
    {
        foreach (var row in CH<CAiGuide>.RawList().Where(row => row.Id != hint)) row.MaxTimes = 0;

        game.Within(150, () => UIGuid.HaveWakeGuid());
        foreach (string target in way) new LevelScreen(game).FollowGuide(target);
    });

    [Fact]
    public void Using_the_keyboard_isnt_idle_and_a_window_over_the_target_removes_the_guide_finger() => Play.AtStage(17, game =>
    {
        for (int i = 0; i < 7; i++)
        {
            game.Seconds(20);
            game.Keys("PageDown");
        }

        Assert.False(UIGuid.HaveWakeGuid());

        game.Within(40, () => LevelScreen.GuideTarget != null);
        game.Seconds(1);
        UIHelper.ShowReward([new() { typ = AssetType.Vm, ID = ConfigID.VM_Gold, val = 5 }]);
        game.WaitFor<UIDrawCard>();
        game.Seconds(.3f);
        Assert.False(UIGuid.HaveWakeGuid());
    });
}
