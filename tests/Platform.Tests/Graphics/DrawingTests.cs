namespace Platform.Tests;

public sealed class DrawingTests
{
    static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);
    static readonly Vector2 Middle = new(540, 960);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_sprite_appears_where_the_camera_sees_it_and_the_right_way_up(bool orthographic) => Stage.Run(() =>
    {
        var camera = NewCamera();
        camera.Orthographic = orthographic;
        camera.Transform.Position = new(-4992, 6, -1408);
        camera.Transform.LookAt(new(-4992, 0, -1398));
        var texture = new Texture(2, 2) { Smooth = false };
        texture.SetPixels([255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255]);
        var sprite = new SceneObject("sprite").Add<SpriteRenderer>();
        sprite.Picture = new(texture, pivot: Vector2.Zero, pixelsPerUnit: 2);
        sprite.Transform.Position = new(-4991, 1, -1398);

        var screen = Snapshot.OfScreen();

        string At(float x, float y) => screen[camera.WorldToScreen(sprite.Transform.ToWorld(new(x, y, 0))).XY];
        Assert.Equal(["FF0000", "00FF00", "0000FF", "000000"], [At(.1f, .1f), At(.9f, .1f), At(.1f, .9f), At(-.1f, .1f)]);
        Assert.True(camera.WorldToScreen(sprite.Transform.Position) is { X: > 540, Y: > 960 });
    }, window: true);

    [Fact]
    public void A_scene_picture_extends_on_both_sides_and_its_curtain_follows_the_edge() => TestContent.Run([("Art/scene.svg", """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="-400 0 1880 1920" data-box="0 0 1080 1920">
        <path d="M-400 0h1880v1920h-1880z" fill="#00F"/><g data-beside="-1"><path d="M0 0h100v1920H0z" fill="#F00"/></g></svg>
        """)], () =>
    {
        Nodes.NewWindow().Node().With<Image>(image => image.Picture = Content.Load<Picture>("Art/scene"));
        Assert.Equal(["FF0000", "0000FF", "0000FF"], Row());

        Screen.Resize(1680, 1920);
        Assert.Equal(["FF0000", "0000FF", "0000FF"], Row());

        static string[] Row()
        {
            var screen = Snapshot.OfScreen();
            return [screen[50, 960], screen[350, 960], screen[Screen.Width - 50, 960]];
        }
    }, window: true);

    [Theory]
    [InlineData(510)]
    [InlineData(512)]
    public void The_first_picture_fits_onto_its_atlas_page(int side) => Stage.Run(() =>
    {
        Atlas.Clear();

        var uv = Atlas.Store(new(side, side)).Uv;

        Assert.True(uv.Max is { X: <= 1, Y: <= 1 }, $"{uv}");
    });

    [Fact]
    public void Sprites_seen_close_up_have_sharper_edges() => TestContent.Run([], () =>
    {
        NewCamera().HalfHeight = .4f;
        var sprite = new SceneObject("sprite").Add<SpriteRenderer>();
        sprite.Picture = Content.Load<Picture>("Art/flag");

        int usual = Sharpness();
        sprite.IsSeenCloseUp = true;

        // The sharper picture is rendered in the background.
        Assert.True(SpinWait.SpinUntil(() => Sharpness() > usual, TimeSpan.FromSeconds(30)));

        // Returns the largest difference in red between neighbouring pixels, along the vertical middle of the screen.
        static int Sharpness()
        {
            var screen = Snapshot.OfScreen();
            int[] reds = [.. Enumerable.Range(700, 520).Select(y => Convert.ToInt32(screen[new(540, y)][..2], 16))];
            return reds.Zip(reds.Skip(1), (lower, upper) => Math.Abs(upper - lower)).Max();
        }
    }, window: true);

    [Theory]
    [InlineData(0, 0, 0, "00FF00")] // a tie: the later one is on top
    [InlineData(0, 0, -1, "FF0000")]
    [InlineData(0, 1, 1, "FF0000")]
    [InlineData(1, -1, 1, "FF0000")]
    [InlineData(0, -1, -1, "00FF00")]
    public void Layer_beats_order_and_order_beats_distance(int layer, int order, float z, string top) => Stage.Run(() =>
    {
        NewCamera();
        var red = NewSprite(Red);
        red.SortingLayer = layer;
        red.SortingOrder = order;
        red.Transform.Position = new(0, 0, z);
        NewSprite(Green);

        Assert.Equal(top, Snapshot.OfScreen()[Middle]);
    }, window: true);

    [Theory]
    [InlineData("Sprites/Default", "FF0000")]
    [InlineData("Sprites/Additive", "FF00FF")]
    [InlineData("Skeln/ImageGray", "4C4C4C")]
    public void Each_shader_blends_red_on_blue_as_expected(string shader, string expected) => Stage.Run(() =>
    {
        NewCamera().Background = Blue;
        NewSprite(Red).Material = new(Shader.Find(shader)!);

        Assert.Equal(expected, Snapshot.OfScreen()[Middle]);
    }, window: true);

    [Fact]
    public void The_dashes_of_a_line_point_and_move_forwards() => Stage.Run(() =>
    {
        var camera = NewCamera();
        camera.Orthographic = false;
        camera.Transform.Position = new(0, 10, 0);
        camera.Transform.LocalEuler = new(90, 0, 0);
        var line = new SceneObject("line").Add<GroundLine>();
        line.Bands = [new() { Dash = 1, Gap = 1, Speed = 1 }];
        line.Points = [0, -4, 0, 4];

        float middle = EndOfStitch(0);
        Assert.InRange(middle - EndOfStitch(-.4f), .4f, .8f);
        Assert.InRange(middle - EndOfStitch(.4f), .4f, .8f);

        Stage.Pass(.25f);
        Assert.InRange(EndOfStitch(0) - middle, .2f, .3f);

        // Returns the end of the first dash in front of the middle of the line.
        float EndOfStitch(float x)
        {
            var screen = Snapshot.OfScreen();
            float z = .5f;
            while (!IsStitch(z)) z += .02f;
            while (IsStitch(z)) z += .02f;
            return z;

            bool IsStitch(float z) => screen[camera.WorldToScreen(new(x, 0, z)).XY] == "FFFFFF";
        }
    }, window: true);

    [Fact]
    public void A_road_with_a_tip_gets_thinner_towards_its_end() => Stage.Run(() =>
    {
        var camera = NewCamera();
        camera.Orthographic = false;
        camera.Transform.Position = new(0, 10, 0);
        camera.Transform.LocalEuler = new(90, 0, 0);
        var line = new SceneObject("line").Add<GroundLine>();
        line.Bands = [new() { Width = 2 }];
        line.Points = [0, -4, 0, 0, 0, 4];
        line.Tip = 4;

        var screen = Snapshot.OfScreen();

        Assert.Equal([true, true, true, false], new[] { (-3f, .9f), (0, .9f), (3.5f, .1f), (3.5f, .5f) }
            .Select(place => screen[camera.WorldToScreen(new(place.Item2, 0, place.Item1)).XY] == "FFFFFF"));
    }, window: true);

    [Fact]
    public void Every_shader_compiles() => Stage.Run(() =>
    {
        foreach (string name in Shader.Names)
            new RenderTexture(4, 4).CopyTo(new(4, 4), new(Shader.Find(name)!));
    }, window: true);

    [Fact]
    public void A_shared_material_tints_all_sprites_without_their_own_copy_or_values() => Stage.Run(() =>
    {
        NewCamera();
        var shared = new Material(Shader.Find("Sprites/Default")!);
        var sprites = Enumerable.Range(-1, 3).Select(x => NewSprite(Color.White, x)).ToArray();
        foreach (var sprite in sprites) sprite.Material = shared;

        sprites[1].OwnMaterial().Color = Green;
        sprites[2].Values.Set("_Color", Blue);
        shared.Color = Red;

        var screen = Snapshot.OfScreen();
        Assert.Equal(["FF0000", "00FF00", "0000FF"], [screen[440, 960], screen[540, 960], screen[640, 960]]);
    }, window: true);

    [Fact]
    public void A_solid_mesh_shows_its_clockwise_side_and_hides_objects_behind_it() => Stage.Run(() =>
    {
        NewCamera();
        NewSprite(Green).Transform.Position = new(0, 0, 1);
        var wall = new SceneObject("wall").Add<MeshRenderer>();
        wall.Mesh = new() { Vertices = [new(-1, -1, 0), new(0, 1, 0), new(1, -1, 0)], Triangles = [0, 1, 2] };
        wall.Material = new(Shader.Find("Unlit/Color")!) { Color = Red };
        Assert.Equal("FF0000", Snapshot.OfScreen()[Middle]);

        wall.Mesh.Triangles = [2, 1, 0];
        Assert.Equal("00FF00", Snapshot.OfScreen()[Middle]);
    }, window: true);

    [Fact]
    public void A_camera_draws_only_its_layers_over_the_camera_below() => Stage.Run(() =>
    {
        var upper = NewCamera();
        upper.Depth = 1;
        upper.Clear = CameraClear.Depth;
        upper.Mask = Layers.Mask("UI");
        NewCamera().Mask = Layers.Mask("Default");
        NewSprite(Green with { A = .2f }).SceneObject.Layer = Layers.Number("UI");
        NewSprite(Red).SortingOrder = 9;

        Assert.Equal("CC3300", Snapshot.OfScreen()[Middle]);
    }, window: true);

    [Fact]
    public void A_finished_image_can_be_blurred_before_it_reaches_the_screen() => Stage.Run(() =>
    {
        var blur = new Material(Shader.Find("Effects/Blur")!);
        blur.Values.Set("_BlurSize", 8);
        NewCamera().Rendered = (finished, screen) => finished.CopyTo(screen, blur);
        NewSprite(Red);

        var screen = Snapshot.OfScreen();

        Assert.Equal(["FF0000", "4C0000", "4C0000", "000000"], [screen[Middle], screen[594, 960], screen[540, 1014], screen[620, 960]]);
    }, window: true);

    [Fact]
    public void Lines_and_particles_are_drawn() => Stage.Run(() =>
    {
        NewCamera();
        var line = new SceneObject("line").Add<LineRenderer>();
        line.Width = .5f;
        line.Color = Red;
        line.Points = [new(1, 0, 0), new(3, 0, 0), new(5, 0, 0)];
        var particles = new SceneObject("particles").Add<ParticleSystem>();
        particles.Burst = 1;
        particles.Color = Green;
        particles.StartSpeed = 3;
        particles.Spread = new(90);
        particles.Life = new(2);
        Stage.Pass(1);

        var screen = Snapshot.OfScreen();

        Assert.Equal(["FF0000", "000000", "00FF00", "000000"], [screen[940, 980], screen[940, 990], screen[540, 1250], screen[Middle]]);
    }, window: true);

    [Fact]
    public void Twenty_thousand_sprites_of_one_page_need_one_draw_call_and_no_memory() => Stage.Run(() =>
    {
        NewCamera();
        for (int i = 0; i < 20_000; i++) NewSprite(Red, x: -3).Transform.LocalScale = new(.1f);
        NewSprite(Green);
        Host.IsDrawingEnabled = true;
        Stage.Step(2);

        int calls = Painter.DrawCalls;
        Stage.Step();

        Assert.Equal(1, Painter.DrawCalls - calls);
        Assert.Equal(0, Allocations.Least(() => Stage.Step()));
        Assert.Equal("00FF00", Snapshot.OfScreen()[Middle]);
    }, window: true);

    [Fact]
    public void A_texture_can_be_saved_to_a_file_and_a_broken_file_yields_none()
    {
        var texture = new Texture(1, 2);
        texture.SetPixels([1, 2, 3, 255, 4, 5, 6, 255]);
        byte[] file = texture.Encode();

        Assert.Equal("040506", new Snapshot(Texture.Decode(file)!)[0, 1]);
        Assert.Null(Texture.Decode(file.AsSpan(0, 40)));
        Assert.Null(Texture.Decode([]));
        Assert.Null(Texture.Decode(file, largestSide: 1));
    }

    [Theory]
    [InlineData(540, 960, 0, 0, 540, 960)]
    [InlineData(1366, 768, 0, 0, 1366, 768)]
    [InlineData(1000, 800, 0, 0, 1000, 800)]
    [InlineData(2560, 1080, 227, 0, 2106, 1080)]
    [InlineData(540, 1200, 0, 120, 540, 960)]
    public void The_picture_fills_the_window_unless_it_is_very_wide_or_narrow(
        int width, int height, int x, int y, int drawnWidth, int drawnHeight) =>
        Assert.Equal(new(x, y, drawnWidth, drawnHeight), Window.Fit(new(width, height)));

    /// <summary>Creates a camera for which one unit is 100 pixels.</summary>
    static Camera NewCamera()
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Orthographic = true;
        camera.HalfHeight = 9.6f;
        camera.Transform.Position = new(0, 0, -10);
        return camera;
    }

    /// <summary>Creates a sprite one unit wide and high.</summary>
    static SpriteRenderer NewSprite(Color color, float x = 0)
    {
        var sprite = new SceneObject("sprite").Add<SpriteRenderer>();
        sprite.Picture = Picture.White;
        sprite.Color = color;
        (sprite.Transform.Position, sprite.Transform.LocalScale) = (new(x, 0, 0), new(1 / Picture.White.Size.X));
        return sprite;
    }
}
