namespace Client.Tests;

public sealed class ImageEffectTests
{
    [Fact]
    public void Outlines_flashes_and_tints_change_how_a_picture_looks() => WindowStage.Run(stage =>
    {
        var grid = stage.OpenTemplate("Samples/ImageEffects").Child("Root").Children[1];
        HashSet<string> moments = [];
        for (int moment = 0; moment < 5; moment++)
        {
            stage.Seconds(.4f);
            if (moments.Add(Look(grid.Child("Flash")))) Tour.Add("image-effects");
        }

        Assert.True(moments.Count > 1);

        // Each picture must change when its effect is turned off.
        string[] names = ["Rim", "Tint"];
        var before = names.ToDictionary(name => name, name => Look(grid.Child(name)));
        grid.Get<SpriteOutline>("Rim").Enabled = false;
        grid.Get<UIImagePropertyHelper>("Tint").tintColorG = 255;
        stage.Seconds(.1f);
        Assert.All(names, name => Assert.NotEqual(before[name], Look(grid.Child(name))));

        string untinted = Look(grid.Child("Tint"));
        grid.Get<UIImagePropertyHelper>("Tint").colorMode = 2;
        stage.Seconds(.1f);
        Tour.Add("image-effects-brightened");
        Assert.NotEqual(untinted, Look(grid.Child("Tint")));

        grid.Get<UIImagePropertyHelper>("Tint").colorScale = 1;
        stage.Seconds(.1f);
        Assert.Equal(untinted, Look(grid.Child("Tint")));
    }, window: true);

    [Fact]
    public void A_text_outline_surrounds_its_letters_and_a_texture_keeps_scrolling() => WindowStage.Run(stage =>
    {
        var mesh = new QuadMesh();
        mesh.Add(new Rect(0, 0, 10, 10), new Rect(0, 0, 1, 1), Color.White);
        var outline = new SceneObject("Outline").Add<BetterOutline>();
        (outline.Distance, outline.m_TextScale, outline.m_TextOffset) = (new(1, -1), new(2, 2), new(0, 3));
        outline.Change(mesh);
        Assert.Equal(9 * 4, mesh.Vertices.Length);
        Assert.Equal((new Vector2(-5, -2), Color.White), (mesh.Vertices[^4].Position, mesh.Vertices[^4].Color));
        Assert.Equal(new(-6, -3), mesh.Vertices.ToArray().Select(vertex => vertex.Position).Aggregate(Vector2.Min));

        var sheet = new SceneObject("Sheet");
        var renderer = sheet.Add<MeshRenderer>();
        var running = sheet.Add<UVAnimation>();
        running.pauseTimer = true;
        running.uvOffsetSpeed = new(.6f, 0);
        stage.Seconds(2);
        Assert.InRange(renderer.Material!.TextureOffset.X, .1f, .3f);
    });

    [Fact]
    public void A_scrolling_picture_isnt_distorted_at_other_aspect_ratios() => WindowStage.Run(stage =>
    {
        var picture = new SceneObject("Picture").Add<RawImage>();
        picture.SceneObject.Add<ScrollImageUV>();
        foreach (var (width, share) in new[] { (1080, 1f), (1440, .75f) })
        {
            stage.Resize(width, 1920);
            stage.Seconds(.1f);
            Assert.Equal(share, picture.Uv.Height, .001f);
        }
    });

    [Fact]
    public void A_light_sweeps_over_the_names_of_battle_pass_owners() => WindowStage.Run(stage =>
    {
        var name = SampleBars.Open(stage).Child("Ranking").Children[0].Get<Text>("Item/FlagAndName/Name/Text");
        UIHelper.SetTextFlow(name);

        HashSet<string> moments = [];
        for (int moment = 0; moment < 6; moment++)
        {
            stage.Seconds(.5f);
            moments.Add(Look(name.SceneObject));
        }

        Assert.True(moments.Count > 1);
    }, window: true);

    static string Look(SceneObject picture)
    {
        var middle = UIHelper.CenterOf(picture.Transform);
        var screen = Snapshot.OfScreen();
        var place = GameInstance.UICamera!.WorldToScreen(middle).XY;
        float step = 20 * Screen.Height / Screen.Units.Y;
        int[] steps = [.. Enumerable.Range(-6, 13)];
        return string.Join(' ', steps.SelectMany(x => steps.Select(y => screen[place + step * new Vector2(x, y)])));
    }
}
