namespace Client.Tests;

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
    public void The_window_shows_the_owned_and_the_missing_amount() => WindowStage.Run(stage =>
    {
        Hold((AssetType.Item, Ration, 3), (AssetType.Recover, ConfigID.Player_Action, 35));
        stage.OpenWindow<UIUseItemCommon>(new UIUseItemCommonData { itemLabel = ConfigItemUseLabel.AssetAction });

        Assert.Equal("You have 3", stage.Text(stage.All("Num")[0]));
        Assert.Equal("35/100", stage.Text("BarText"));
    });

    [Fact]
    public void Tour_of_a_tip() => WindowStage.Picture("item-tip", stage =>
    {
        var window = stage.OpenWindow<UIUseItemCommon>(new UIUseItemCommonData { itemLabel = ConfigItemUseLabel.AssetAction });
        UIItemTip.ShowTip(
            window.sceneObject.Child("CentreOther/Animation").Transform.Position, "Ration", "Gives 50 stamina, wherever you are.");
        stage.Seconds(1);
    });

    static void Hold(params (string Kind, int Id, long Count)[] assets)
    {
        PlayerAssetsMgr.I.Init();
        MessageMgr.Notify(typeof(AssetNtf), new AssetNtf
        {
            assets = [.. assets.Select(asset =>
                new Asset { typ = asset.Kind, ID = asset.Id, val = asset.Count, grow = new() { growMax = 100, durationMs = 12_000 } })],
        });
    }
}
