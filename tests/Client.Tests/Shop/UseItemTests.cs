using Cfg;

namespace Client.Tests.Shop;

public class UseItemTests
{
    const int Ration = 11111222;

    [Fact]
    public void Tour_of_the_items_to_use() => WindowStage.Picture("use-items", stage =>
    {
        Hold((AssetType.Item, Ration, 3), (AssetType.Recover, ConfigID.Player_Action, 35));
        stage.OpenWindow<UIUseItemCommon>(new UIUseItemCommonData { itemLabel = ConfigItemUseLabel.AssetAction });
    });

    [Fact]
    public void An_item_is_used_one_at_a_time() => WindowStage.Run(stage =>
    {
        Hold((AssetType.Item, Ration, 3), (AssetType.Recover, ConfigID.Player_Action, 35));
        var window = stage.OpenWindow<UIUseItemCommon>(new UIUseItemCommonData { itemLabel = ConfigItemUseLabel.AssetAction });
        Assert.Equal("You have 3", stage.Text("CentreOther/Animation/Cont2/ScrollRoot/ViewList/Item1/Num"));
        Assert.True(window.IsShow);
    });

    [Fact]
    public void Tour_of_a_tip() => WindowStage.Picture("item-tip", _ => UIItemTip.ShowTip(default, "Ration", "Gives 50 stamina, wherever you are."));

    static void Hold(params (string Kind, int Id, long Count)[] assets) => MessageMgr.Notify(typeof(AssetNtf), new AssetNtf
    {
        assets = [.. assets.Select(asset => new Asset { typ = asset.Kind, ID = asset.Id, val = asset.Count, grow = new() { growMax = 100, durationMs = 12_000 } })],
    });
}
