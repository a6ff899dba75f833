namespace Testing;

public sealed class IdleDrawTests
{
    [Fact]
    public void An_idle_player_is_led_to_the_free_draw_once_a_day() => Play.AtStage(12, game =>
    {
        Assert.True(LPlayer.I.IsAdvancedDrawFree);

        game.Within(130, UIGuid.HaveWakeGuid);
        game.Within(5, () => WndMgr.Get<UIGuid>()?.Target?.Name == "Skill");
        game.Back();
        Assert.False(UIGuid.HaveWakeGuid());

        game.Seconds(130);
        Assert.False(UIGuid.HaveWakeGuid());
    });
}
