using static Client.Tests.Goods;

namespace Client.Tests;

public class CellTests
{
    static CommonItem.ItemData[] Needs(int count) =>
        [.. Enumerable.Range(1, count).Select(amount => new CommonItem.ItemData(Of("item", GoldPack, amount)))];

    [Fact]
    public void Refilling_a_grid_of_200_cells_creates_no_objects() => WindowStage.Run(stage =>
    {
        var grid = stage.OpenTemplate(Parts).Get<UIGrid>("Root/Items");
        var items = Items(20);
        int[] first = Fill(0);

        Assert.Equal(first, Fill(7));

        int[] Fill(int shift)
        {
            grid.Clear();
            for (int i = 0; i < 200; i++)
                UIItemNewUtils.SetData(grid.AddItem(), items[(i + shift) % items.Count]);
            stage.Frames(3);
            return [.. grid.SceneObject.AllBelow<Component>(inactive: true).Select(component => component.InstanceId).Order()];
        }
    });

    [Fact]
    public void A_grid_hidden_while_it_fills_continues_when_it_is_shown_again() => WindowStage.Run(stage =>
    {
        var grid = stage.OpenTemplate(Parts).Get<UIGrid>("Root/Needs");
        grid.addItemCD = .06f;
        grid.AddItems(Needs(5));
        Assert.Single(grid.MList);

        grid.SceneObject.Active = false;
        stage.Seconds(1);
        Assert.Single(grid.MList);
        grid.SceneObject.Active = true;
        stage.Seconds(1);

        Assert.Equal([1, 2, 3, 4, 5], grid.ItemList.Select(cell => ((CommonItem)cell).mData!.Val));
    });

    [Theory]
    [InlineData("item", "item 404")]
    [InlineData("vm", "vm 404")]
    [InlineData("formasoldier", "formasoldier 404")]
    [InlineData("hero", "hero 404")]
    [InlineData("key", "404")]
    public void An_unknown_id_shows_the_placeholder_and_the_id_until_the_cell_is_refilled(string kind, string label) =>
        WindowStage.Run(stage =>
    {
        var root = stage.OpenTemplate(Parts).Child("Root");
        var cell = kind == "hero" ? root.Child("Hero") : root.Get<UIGrid>("Items").AddItem();
        var icon = cell.Get<Image>(kind == "hero" ? "Item/Icon" : "Icon");

        if (kind == "hero") UIHeroNewUtils.SetHeroItemData(cell, 404);
        else if (kind == "key") UIHelper.SetImage(icon, 404, "NewItem");
        else UIItemNewUtils.SetData(cell, Of(kind, 404));

        Assert.Same(Theme.FindPicture("ui/missing"), icon.Picture);
        Assert.Equal(label, icon.SceneObject.FindBelow<Text>()!.Value);

        UIHelper.SetImage(icon, Gold);
        stage.Frames(5);
        Assert.Same(Theme.FindPicture("icon/gold"), icon.Picture);
        Assert.Null(icon.SceneObject.FindBelow<Text>());
    });

    [Theory]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void A_cost_cell_offers_to_get_more_only_if_there_is_too_little(int needed, bool offers) => WindowStage.Run(stage =>
    {
        Own(Of("item", GoldPack, 2));
        var grid = stage.OpenTemplate(Parts).Get<UIGrid>("Root/Needs");
        grid.AddItems([new CommonItem.ItemData(Of("item", GoldPack, needed))]);

        stage.Click(grid.MList[0]);

        Assert.EndsWith($">2</color>/{needed}", grid.MList[0].Get<Text>("Count").Value);
        Assert.Equal(offers, grid.MList[0].Child("Add").Active);
        Assert.Equal(!offers, WndMgr.IsUIShow<UIBubbleTip>());
    });

    [Theory]
    [InlineData(5, "Star1", 5)]
    [InlineData(6, "Star2", 1)]
    [InlineData(15, "Star3", 5)]
    public void The_stars_of_a_hero_come_in_rows_of_five(int stars, string row, int shown) => WindowStage.Run(stage =>
    {
        var cell = stage.OpenTemplate(Parts).Get<UIGrid>("Root/Items").AddItem();
        var widget = new ItemNewWidget(cell);
        widget.ShowHeroDownStar(9);

        widget.ShowHeroDownStar(stars);

        Assert.Equal(
            Enumerable.Repeat(row, shown), cell.Child("StarNode").AllBelow<UIGridItem>().Select(star => star.SceneObject.Parent!.Name));
    });

    [Fact]
    public void An_item_widget_appears_under_its_parent_and_reports_clicks() => WindowStage.Run(stage =>
    {
        Public.UIItem? clicked = null;
        var place = stage.OpenTemplate(Parts).Child("Root/Row");
        var window = new Public.UIItem(
            new() { ID = GoldPack, Num = 7, IsShowNum = true, Parent = place, Clickable = true, ClickFunc = item => clicked = item });

        stage.Click(window.sceneObject);

        Assert.Same(window, clicked);
        Assert.Equal("X7", window.sceneObject.Get<Text>("OwnFront").Value);
    });
}
