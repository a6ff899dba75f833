using Skeln.Map;

namespace Testing;

public sealed class DebugGraphicTests
{
    [Fact]
    public void Layers_can_be_hidden_and_a_screenshot_is_twice_as_large_as_the_screen() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        PopupManager.I.ShowPanel<UIDebugGraphic>();
        game.WaitFor<UIDebugGraphic>();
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
        RMap.FlyTo(place, forceMoving: true);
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
        Assert.Matches(@"PlayerCity \([^)]*mine", game.Text("Levels/Viewport/Content/Units"));
        game.Click("Levels/BtnCopy");
        Assert.Contains("""{"unit":"PlayerCity", "relation":"mine"}""", App.Clipboard);

        game.Click("Tabs/Capture");
        game.Click("Capture/Scale/BtnAdd");
        game.Type("Capture/FileName", "my view");
        game.Click("Capture/BtnScreenshot");
        game.Seconds(.5f);
        Tour.Add("debug-3-picture");
        var picture = Texture.Decode(File.ReadAllBytes(Path.Combine(Folders.Data, "_Screenshots", "my view.png")))!;
        Assert.Equal((2 * (int)Screen.Width, 2 * (int)Screen.Height), (picture.Width, picture.Height));

        game.Back();
        game.Seconds(4);
        Tour.Add("debug-4-middle");
    }, window: true);

    [Fact]
    public void Altars_and_area_buildings_can_be_hidden_and_shown_with_their_squares() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        var building = LRandomMapBuilding.I.cityNearWarBuilding!.Pos;
        var altar = CH<CRandomMapUnit>.RawList().Where(unit => unit.Type == 2).MinBy(unit => Vector3.Distance(unit.Pos, building))!.Pos;
        RMap.JumpIntoTargetPosition((building.X + altar.X) / 2, (building.Z + altar.Z) / 2, null, forceMoving: true);
        game.Seconds(1);
        MapCameraMgr.MoveCameraToTargetRevHeight(RMap.ViewCenter.X, RMap.ViewCenter.Z, 500, .3f, .3f, null);
        game.Within(10, () => Buildings.Any() && Altars.Any());
        PopupManager.I.ShowPanel<UIDebugGraphic>();
        game.WaitFor<UIDebugGraphic>();
        game.Seconds(1);
        Tour.Add("debug-squares-1-usual");

        Switch("Altars");
        game.Within(10, () => !Altars.Any() && Buildings.Any());
        Switch("War buildings");
        game.Within(10, () => !Buildings.Any());
        game.Seconds(1);
        Tour.Add("debug-squares-2-without");
        Switch("Altars");
        Switch("War buildings");
        game.Within(10, () => Buildings.Any() && Altars.Any());

        // Visible objects are kept but hidden when the camera moves far away, and reappear when it returns.
        Switch("Vision tiles");
        game.Seconds(1);
        Tour.Add("debug-squares-3-squares");
        var seen = Buildings.First(thing => MapVisionTile.IsInViewRange(thing.Position));
        Assert.True(seen.Picture!.Active);
        GoFarAway();
        Assert.False(seen.Picture!.Active);
        Assert.Contains(seen, Buildings);
        RMap.FlyTo(seen.Position, forceMoving: true);
        game.Within(10, () => seen.Picture!.Active);

        GoFarAway();
        Switch("Vision tiles");
        game.Within(5, () => !Buildings.Contains(seen));

        void GoFarAway()
        {
            RMap.JumpIntoTargetPosition(seen.Position.X > 3600 ? 1000 : 6000, seen.Position.Z, null, forceMoving: true);
            game.Seconds(3);
        }

        void Switch(string title)
        {
            game.Click($"Layers/{title}/Check");
            game.Seconds(.2f);
        }
    }, window: true);

    static IEnumerable<EntityAllianceWarBuilding> Buildings => RMapEntityManager.I.Entities.OfType<EntityAllianceWarBuilding>();
    static IEnumerable<EntityAltarBuilding> Altars => RMapEntityManager.I.Entities.OfType<EntityAltarBuilding>();
}
