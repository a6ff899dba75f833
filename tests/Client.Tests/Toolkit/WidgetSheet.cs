namespace Client.Tests;

/// <summary>The filled sample window with one of each widget.</summary>
static class WidgetSheet
{
    public const int Entries = 30;

    public static SceneObject Open(WindowStage stage)
    {
        var root = stage.OpenTemplate("Samples/Widgets").Child("Root");
        root.Get<Text>("Controls/Rich").Value = "Good morning [1#Sun] to all [1#Heart]. We meet at [-1#X:12 Y:34]. [-2#example.org]";
        return root;
    }

    public static SceneObject OpenLists(WindowStage stage)
    {
        var lists = Open(stage).Child("Lists");
        stage.Click("tabs/2");
        foreach (var carousel in lists.AllBelow<ScrollViewPro>())
        {
            carousel.onInitializeItem = Number;
            carousel.maxNum = Entries;
        }

        lists.Get<ScrollViewPro>("Deep").index = 4;
        lists.Get<SkelnLoopListView>("Strip").SetRows(Entries, Number);
        stage.Settle();
        return lists;
    }

    static void Number(SceneObject row, int index) => row.Get<Text>("Name").Value = $"{index}";
}
