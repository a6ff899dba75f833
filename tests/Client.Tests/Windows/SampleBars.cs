using static Client.Tests.Goods;

namespace Client.Tests;

/// <summary>Fills the sample window of small components: currency bar, ranking rows, menu buttons and item slots.</summary>
static class SampleBars
{
    public static SceneObject Open(WindowStage stage)
    {
        Own(Of("vm", Gold, 12_480), Of("vm", Diamonds, 120));
        var root = stage.OpenTemplate("Samples/Bars").Child("Root");
        FillRanking([.. root.Child("Ranking").Children.Select(row => new RankListItemData(row))]);

        var chosen = root.Child("Menu/Choice");
        MenuButton(chosen.Clone(chosen.Parent)).UpdateSelect(false);
        MenuButton(chosen).UpdateSelect(true);
        MenuButton(chosen).UpdateScale(new(1.06f));

        root.Get<UI.UIItem>("Slots/Hero").setData(CH<CR8Hero>.I(Lamplighter), 3);
        root.Get<UI.UIItem>("Slots/Item").setData(Of("item", GoldPack, 12));
        root.Get<PopupUICompConfigurator>("Slots/Greyed").SetImageGray(true);
        return root;
    }

    static UIMenuWindow MenuButton(SceneObject node) =>
        new(node.Get<Image>("On"), node.Get<Image>("Off"), node.Get<Image>("Mark"), node.Get<Text>("Title"), node.Transform);

    static void FillRanking(RankListItemData[] rows)
    {
        foreach (var (index, row) in rows.Index()) row.SetRanking($"{index + 1}");
        rows[0].SetData("Marigold", isShowPowerObj: true, isShowLevelObj: false, powerText: "12,480,000");
        rows[1].SetData("Tamsin Holt", isShowPowerObj: false, isShowLevelObj: true, levelText: "60");
        rows[1].SetIcon(RankTypeStage);
        rows[2].SetData("The Lamplighters", isShowPowerObj: false, isShowLevelObj: true, levelText: "8,400");
        rows[2].SetIcon(RankTypeUnionWarPoint);
        rows[2].ShowHeadOrFlag(isShowHead: false, isShowFlag: true);
    }
}
