namespace Client.Tests;

public sealed class UnlockPanelTests
{
    const string Sheet = "UnlockPanel/Canvas";

    [Theory]
    [InlineData(19, 20, "")]
    [InlineData(23, 24, "commpose")]
    [InlineData(23, 26, "Ice")]
    [InlineData(30, 30, "")]
    public void A_later_visit_announces_what_was_unlocked_since_the_last_one(int last, int now, string news) => Stage.Run(() =>
    {
        TableSet.Current = TestTables.Shipped();
        List<UnLockType> panels = [];
        EventMgr.RegisterEvent(TEventType.ShowUnLockPanel, panels.Add, this);
        UnLockGameData unlocks = new();
        unlocks.AnnounceField(last, now, new(Towers: [], MergeSlotCount: 0));
        unlocks.ShowUnlcok();
        Assert.Equal(news, string.Join(' ', panels));
    });

    [Fact]
    public void Each_unlock_panel_shows_one_picture_and_a_title_and_closes_by_itself() => WindowStage.Run(stage =>
    {
        List<(string Picture, string Title)> seen = [];
        foreach (var type in Enum.GetValues<UnLockType>().Where(type => type != UnLockType.TrainLevel))
        {
            var panel = stage.OpenPanel<UnLockPanel>(new UIUnlockPanelData { type = type });
            var sheet = panel.SceneObject.Child(Sheet);
            var picture = Assert.Single(sheet.Children, node =>
                node.Active && (node.Name.EndsWith("Img") || node.Name.StartsWith("SoldierImg")
                || node.Name.EndsWith("image") || node.Name is "TaskBtn" or "skinBtn"));
            seen.Add((picture.Name, sheet.Get<Text>("titleText").Value));
            if (type is UnLockType.Tower or UnLockType.chat or UnLockType.Tavern)
                Testing.Tour.Add($"unlock-{type}");

            Assert.True(panel.IsShow);
            stage.Seconds(MetaConfig.DelayTime + 1);
            Assert.False(panel.IsShow);
        }

        Assert.Equal(seen.Count, seen.Distinct().Count());
        Assert.DoesNotContain(seen, news => news.Title == "");
    }, window: true);

    [Theory]
    [InlineData("titleText")]
    [InlineData("Words")]
    [InlineData("GoButton")]
    public void An_unlock_panel_with_more_to_read_stays_open_while_the_mouse_is_over_it(string part) => WindowStage.Run(stage =>
    {
        var panel = stage.OpenPanel<UnLockPanel>(new UIUnlockPanelData { type = UnLockType.Tavern });
        stage.Point(stage.PositionOf($"{Sheet}/{part}"));
        stage.Seconds(3 * MetaConfig.DelayTime);
        Assert.True(panel.IsShow);

        stage.Point(Vector2.Zero);
        stage.Seconds(MetaConfig.DelayTime + 1);
        Assert.False(panel.IsShow);
    }, window: true);
}
