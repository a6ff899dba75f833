namespace Platform.Tests;

public class StandingTests
{
    static readonly Vector2 Middle = new(540, 960);

    static Camera SceneCamera { get; set; } = null!;

    /// <summary>Creates a camera that looks down at the point (50, 50), and a layer for the pictures.</summary>
    static StandingRenderer Open(params Picture[] pictures)
    {
        var camera = SceneCamera = new SceneObject("Camera").Add<Camera>();
        camera.Background = Color.Black;
        camera.FieldOfView = 30;
        camera.Transform.Euler = new(45, 0, 0);
        Look(camera, 20);

        var layer = new SceneObject("Layer").Add<StandingRenderer>();
        layer.Depth = 200;
        layer.Page = new(pictures, pixelsPerUnit: 50);
        layer.Page.Wait();
        return layer;
    }

    static void Look(Camera camera, float height) => camera.Transform.Position = new Vector3(50, 0, 50) + new Vector3(0, 1, -1) * height;

    static StandingPicture Put(StandingRenderer layer, Picture picture, float x, float z, Color color)
    {
        var node = new SceneObject("Tree", layer.SceneObject) { Active = false };
        var standing = node.Add<StandingPicture>();
        standing.Picture = picture;
        standing.Color = color;
        node.Transform.Position = new(x, 0, z);
        node.Active = true;
        return standing;
    }

    static Color PixelAt(Vector2 point)
    {
        byte[] rgba = new byte[4 * Screen.Width * Screen.Height];
        Host.TakeScreenshot().GetPixels(rgba);
        int at = 4 * ((int)point.X + (int)point.Y * Screen.Width);
        return new(rgba[at] / 255f, rgba[at + 1] / 255f, rgba[at + 2] / 255f);
    }

    [Fact]
    public void The_nearer_picture_covers_the_farther_one_in_any_order_of_creation() => Stage.Run(() =>
    {
        var white = new Picture("White", new Square());
        var layer = Open(white);
        var near = Put(layer, white, 50, 49.9f, new(0, 1, 0));
        Put(layer, white, 50, 50.1f, new(1, 0, 0));
        Assert.Equal(new Color(0, 1, 0), PixelAt(Middle + new Vector2(0, 30)));

        near.SceneObject.Active = false;
        Assert.Equal(new Color(1, 0, 0), PixelAt(Middle + new Vector2(0, 30)));

        near.SceneObject.Active = true;
        near.Transform.Position = new(50, 0, 52);
        Assert.Equal(new Color(1, 0, 0), PixelAt(Middle + new Vector2(0, 30)));
        Assert.Equal(2, layer.Count);
    }, window: true);

    [Fact]
    public void Only_visible_pictures_are_drawn() => Stage.Run(() =>
    {
        var white = new Picture("White", new Square());
        var layer = Open(white);
        foreach (var (x, z) in new[] { (50f, 50f), (50, 30), (50, 90), (30, 50), (70, 50) })
            Put(layer, white, x, z, Color.White);

        Assert.Equal(1, layer.Fill(SceneCamera));
    }, window: true);

    [Fact]
    public void From_far_away_stripes_blend_into_their_average_colour() => Stage.Run(() =>
    {
        var stripes = new Picture("Stripes", new Stripes());
        var layer = Open(stripes);
        Put(layer, stripes, 50, 50, Color.White);
        Look(SceneCamera, 400);

        var seen = PixelAt(Middle + new Vector2(0, 3));
        Assert.InRange(seen.R, .4f, .6f);
    }, window: true);

    /// <summary>A white square, one unit wide and high.</summary>
    sealed class Square : Drawing
    {
        public Square() => View = Box = new(0, 0, 100, 100);
        protected override void Paint(SkiaSharp.SKCanvas canvas) => canvas.Clear(SkiaSharp.SKColors.White);
    }

    sealed class Stripes : Drawing
    {
        public Stripes() => View = Box = new(0, 0, 200, 200);

        protected override void Paint(SkiaSharp.SKCanvas canvas)
        {
            canvas.Clear(SkiaSharp.SKColors.Black);
            using var white = new SkiaSharp.SKPaint { Color = SkiaSharp.SKColors.White };
            for (int x = 0; x < 200; x += 8) canvas.DrawRect(x, 0, 4, 200, white);
        }
    }
}
