using Skeln.Map;

namespace Testing;

public sealed class DebugGraphicTests
{
    [Fact]
    public void Layers_can_be_hidden_and_a_picture_of_the_view_is_twice_as_large_as_the_screen() => Play.AtStage(9, game =>
    {
        game.Click("Menu/World");
        game.Within(20, () => RMapEntityManager.I.GetOwnerCity() != null && !game.IsShown("CloudEffect(Clone)"));
        PopupManager.I.ShowPanel<UIDebugGraphic>();
        game.Within(10, () => PopupManager.I.FindPopup<UIDebugGraphic>() != null);
        game.Seconds(1);
        Tour.Add("debug-1-layers");

        var front = Map.currentMap!.GetMapLayer(MapCoreDef.MAP_LAYER_NODE_FRONT)!;
        game.Click("Layers/Front/Check");
        Assert.False(front.active);
        game.Seconds(.5f);
        Tour.Add("debug-2-without-trees");
        game.Click("Layers/Front/Check");
        Assert.True(front.active);

        game.Click("Layers/LOD and view/Check");
        game.Seconds(.5f);
        Assert.StartsWith("current lod: 0", game.Text("LOD and view/Overlay/Label"));
        Tour.Add("debug-view");
        game.Click("Layers/LOD and view/Check");
        game.Seconds(.5f);
        Assert.False(game.IsShown("LOD and view/Overlay/Label"));

        game.Click("Layers/Queues/Check");
        game.Seconds(.5f);
        Assert.Contains("queue: ", game.Text("Queues/Overlay/Row1"));
        Tour.Add("debug-queues");
        game.Click("Layers/Queues/Check");
        game.Click("Layers/Middle/Check");

        var borders = Map.currentMap.circleBorderLayer!;
        var place = borders.layerData!.objects.Values.First().GetPosition();
        RMap.JumpIntoTargetPosition(place.X, place.Z, null, forceMoving: true);
        foreach (var (model, rim) in new[] { ("A", "mountains1"), ("B", "hill1") })
        {
            game.Click($"Layers/Crater {model}/Check");
            game.Within(10, () => borders.sceneObject!.AllBelow<SpriteRenderer>().Any(part => part.Picture!.Name.Contains(rim)));
            game.Seconds(.5f);
            Tour.Add($"debug-crater-{model}");
        }

        GMGameData.RunLine("uses river");
        Assert.Contains(Stage.Logged, line => line.Text.Contains("river") && line.Text.Contains("is used by"));
        game.Click("Tabs/Levels");
        game.Seconds(1);
        Tour.Add("debug-levels");
        Assert.Contains("PlayerCity (mine", game.Text("Levels/Viewport/Content/Units"));
        game.Click("Levels/BtnCopy");
        Assert.Contains("""{"unit":"PlayerCity", "relation":"mine"}""", App.Clipboard);

        game.Click("Tabs/Capture");
        game.Click("Capture/Scale/BtnAdd");
        game.Type("Capture/FileName", "my view");
        game.Click("Capture/BtnScreenshot");
        game.Seconds(.5f);
        Tour.Add("debug-3-picture");
        var picture = Texture.Decode(File.ReadAllBytes(Path.Combine(Folders.Data, "screenshots", "my view.png")))!;
        Assert.Equal((2 * (int)Screen.Width, 2 * (int)Screen.Height), (picture.Width, picture.Height));

        game.Back();
        game.Seconds(4);
        Tour.Add("debug-4-middle");
    }, window: true);
}
