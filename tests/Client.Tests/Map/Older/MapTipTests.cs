namespace Client.Tests;

/// <summary>The tooltips on the map, and the dial that sets how long a rally waits.</summary>
public sealed class MapTipTests
{
    const string Body = "centre_other/animation/";

    [Fact]
    public void Tour_of_tips() => WindowStage.Run(stage =>
    {
        const int rss = 11, buff = 21, category = 31;
        TableSet.Current = TestTables.Shipped(
            new CRss { Id = rss, DisplayKey = CH<CVm>.I(ConfigID.VM_Gold)!.DisplayKey, LcName = new() { Txt = "Currency_gold_name" } },
            new CBuff { Id = buff, Category = category },
            new CBuffCategory { Id = category, LcName = new() { Txt = "Currency_gold_name" } });
        int item = CH<CItem>.RawList()[0].Id;

        UITips.ShowTips(Vector3.Zero, "Only who has beaten the level before may come here.");
        Look("text");
        Assert.True(stage.IsShown(Body + "Cont2"));

        UITips.ShowIconAndTips(Vector3.Zero, "icon/gold", "Gold for the city", 12_500);
        Look("icon");
        Assert.Equal("12,500", stage.Text("Icon/Txt"));
        Assert.False(stage.IsShown(Body + "Cont2"));

        UITips.ShowIconAndTips(Vector3.Zero, "icon/gold", "Gold for the city");
        Look("icon-alone");
        Assert.False(stage.IsShown("Icon/Txt"));

        UITips.ShowItemList(Vector3.Zero, [Amount(item, "item", 2), Amount(1, "hero", 1), Amount(rss, "rss", 640)]);
        Look("items");
        Assert.Equal(["640", "2"], stage.All("TxtNum").Select(node => node.Get<Text>().Value));

        UITips.ShowBuffList(Vector3.Zero, [Buff("buff", buff, 15), Buff("buff", -1, 3), Buff("other", 1, 4)]);
        Look("buffs");
        Assert.Equal(["15", ""], stage.All("Value").Select(node => node.Get<Text>().Value));

        UITips.ShowPureTips(Vector3.Zero, "Nothing lives here.");
        Look("plain");

        UITips.ShowGotoAndTips(Vector3.Zero, "Write to the owner of this city.", "unknow");
        Look("go");
        stage.Click("TextButton/BtnGoto");
        stage.Settle();
        Assert.False(WndMgr.IsUIShow<UITips>());

        void Look(string name)
        {
            stage.Settle();
            Tour.Add($"map-tip-{name}");
        }
    }, window: true);

    [Fact]
    public void The_time_dial_cycles_through_four_steps() => WindowStage.Run(stage =>
    {
        var root = new SceneObject("Dial");
        var dial = new SceneObject("BG", root);
        var text = new SceneObject("Text", dial).Add<Text>();
        var fill = new SceneObject("Blue", dial).Add<Image>();
        _ = new SceneObject("Arrow", dial);

        var select = new UITimeSelect();
        select.Init(root);
        select.Reset();

        foreach (var (seconds, label, share) in ((int, string, float)[])[
            (300, "5m", .25f), (900, "15m", .5f), (1800, "30m", .75f), (3600, "1h", 1), (300, "5m", .25f),
        ])
        {
            Assert.Equal(seconds, select.CurTimeSeconds);
            Assert.Equal(label, text.Value);
            Assert.Equal(share, fill.Fill);
            select.OnChangeTime();
        }
    });

    static CValTypId_isi Amount(int id, string type, int value)
    {
        var amount = new CValTypId_isi();
        amount.Set(id, type, value);
        return amount;
    }

    static CTypIdArg1_sii Buff(string type, int id, int value) => new() { Typ = type, Id = id, Arg1 = value };
}
