namespace Client.Tests;

public class TabTests
{
    static string? Current(SkelnTabGroup tabs) => tabs.CurTab.Alive?.TabTag;

    [Fact]
    public void A_tab_is_selected_at_once_and_its_page_changes_before_the_callback() => WindowStage.Run(stage =>
    {
        List<string> seen = [];
        var root = WidgetSheet.Open(stage);
        var tabs = root.Get<SkelnTabGroup>("tabs");
        tabs.AddTabsClickEvent((_, _) => Note());

        stage.Click("tabs/2");
        Note();
        tabs.TurnTabOn(tabs.FindPreviousTab(), Note);
        stage.Frames(2);

        Assert.Equal(["2 Controls", "2 Lists", "1 Controls"], seen);

        void Note() => seen.Add($"{tabs.CurTab!.TabTag} {new[] { "Controls", "Lists" }.Single(page => root.Child(page).Active)}");
    });

    [Fact]
    public void Activated_tabs_can_be_switched_until_the_first_frame_selects_the_default() => WindowStage.Run(stage =>
    {
        var sample = WidgetSheet.Open(stage).Child("tabs");
        sample.Active = false;
        var tabs = sample.Clone(sample.Parent).Get<SkelnTabGroup>();

        tabs.SceneObject.Active = true;
        tabs.mDefaultTab = tabs.TabList[2];
        tabs.TurnTabOnByTag("2");
        Assert.Equal("2", Current(tabs));
        stage.Frames();

        Assert.Equal("3", Current(tabs));
        Assert.Equal([false, false, true], tabs.TabList.Select(tab => tab.On));
    });

    [Fact]
    public void A_tab_selected_while_hidden_reappears_with_its_page() => WindowStage.Run(stage =>
    {
        var root = WidgetSheet.Open(stage);
        var tabs = root.Get<SkelnTabGroup>("tabs");
        stage.Click("tabs/2");
        stage.Frames(2);

        tabs.SceneObject.Active = false;
        tabs.TurnTabOn(tabs.SceneObject.Get<SkelnTab>("1"));
        tabs.SceneObject.Active = true;
        stage.Frames(2);

        Assert.Equal([true, false], new[] { "1", "2" }.Select(tab => tabs.SceneObject.Get<SkelnTab>(tab).On));
        Assert.Equal([true, false], new[] { "Controls", "Lists" }.Select(page => root.Child(page).Active));
    });

    [Fact]
    public void Hiding_a_tab_also_hides_its_page_and_showing_it_brings_both_back() => WindowStage.Run(stage =>
    {
        var root = WidgetSheet.Open(stage);
        var tab = root.Get<SkelnTab>("tabs/2");
        stage.Click("tabs/2");
        stage.Frames(2);

        tab.SceneObject.Active = false;
        root.Get<SkelnTab>("tabs/1").On = true;
        stage.Frames(2);
        Assert.Equal([true, false], Pages());

        tab.SceneObject.Active = true;
        tab.On = true;
        stage.Frames(2);
        Assert.Equal([false, true], Pages());

        IEnumerable<bool> Pages() => new[] { "Controls", "Lists" }.Select(page => root.Child(page).Active);
    });

    [Fact]
    public void Hidden_tabs_are_skipped_and_an_unknown_one_selects_none() => WindowStage.Run(stage =>
    {
        int calls = 0;
        var tabs = WidgetSheet.Open(stage).Get<SkelnTabGroup>("tabs");
        tabs.SceneObject.Child("2").Active = false;
        tabs.TurnTabOnByTag("1");
        Assert.Equal("3", tabs.FindNextTab()?.TabTag);

        tabs.TurnTabOnByTag("2");
        Assert.Equal("1", Current(tabs));
        tabs.TurnTabOn("2", () => calls++);
        stage.Frames(2);

        Assert.Null(Current(tabs));
        Assert.Null(tabs.FindNextTab());
        Assert.Equal(1, calls);
    });
}
