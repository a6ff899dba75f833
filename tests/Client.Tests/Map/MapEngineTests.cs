using Skeln.Map;

namespace Client.Tests;

/// <summary>Small parts of the map's engine, each on its own.</summary>
public class MapEngineTests
{
    [Theory]
    [InlineData(0, 11, 0)] // still within the threshold
    [InlineData(0, 12, 1)]
    [InlineData(1, 9.9f, 0)]
    [InlineData(2, 11, 0)] // two levels down, to within a threshold
    [InlineData(1, -5, 1)] // below all levels
    public void The_lod_changes_only_beyond_its_height_buffer(int level, float zoom, int expected) =>
        Assert.Equal(expected, new MapLayerLODConfig([Level(0), Level(10), Level(20)]).GetLODLevel(level, zoom));

    [Fact]
    public void With_the_special_buffer_a_lod_is_entered_at_once_and_left_within_the_buffer()
    {
        var levels = new MapLayerLODConfig([Level(0), Level(10) with { flag = MapLayerLODConfigFlag.UseSpecialHeightBuffer }]);

        Assert.Equal([1, 1, 0], [levels.GetLODLevel(0, 10), levels.GetLODLevel(1, 11.5f), levels.GetLODLevel(1, 11)]);
    }

    /// <summary>
    /// A rectangle moves by the given number of cells. The last two numbers count the rectangles that cover the cells it leaves and those
    /// it enters.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(1, 0, 1, 1)]
    [InlineData(2, 3, 3, 3)]
    [InlineData(20, 5, 2, 2)]
    public void Moving_a_rectangle_reports_exactly_the_cells_that_leave_and_enter(int right, int up, int leaving, int entering)
    {
        Rect2D before = new(0, 0, 9, 9), after = new(right, up, right + 9, up + 9);
        List<Rect2D> visible = [], invisible = [];

        RectDifference.Calculate(before, after, visible, invisible);

        Assert.Equal((leaving, entering), (invisible.Count, visible.Count));
        Assert.Equal(CellsOf(before).Except(CellsOf(after)).Order(), invisible.SelectMany(CellsOf).Order());
        Assert.Equal(CellsOf(after).Except(CellsOf(before)).Order(), visible.SelectMany(CellsOf).Order());
    }

    [Fact]
    public void A_pool_clones_one_instance_and_reuses_copies_that_are_still_alive() => WindowStage.Run(_ =>
    {
        int made = 0;
        var pool = new OptimizedSceneObjectPool((template, lod) => new($"{template} at {lod}, {++made}"), alwaysUseLOD0Model: true);
        var first = pool.Require(5, 2, hasHeight: false)!;
        Assert.True(first.Active);
        Assert.Equal("5 at 0, 1(Clone)", first.Name);

        pool.Release(5, 2, first, hasHeight: false);
        Assert.NotSame(first, pool.Require(5, 2, hasHeight: true));
        Assert.Same(first, pool.Require(5, 2, hasHeight: false));

        pool.Release(5, 2, first, hasHeight: false);
        first.DestroyNow();
        Assert.NotNull(pool.Require(5, 2, hasHeight: false).Alive);
        Assert.Equal(1, made);
    });

    [Fact]
    public void The_bounds_of_an_object_come_from_its_collider_wherever_it_stands() => WindowStage.Run(_ =>
    {
        var place = new SceneObject("Place") { Transform = { Position = new(50, 0, 50) } };
        var rock = new SceneObject("Rock", place) { Transform = { Position = new(100, 0, 100) } };
        rock.Add<MeshCollider>().Mesh = new("Rock") { Vertices = [default, new(4, 1, 2)] };

        Assert.Equal(new(0, 0, 4, 2), SceneObjectBoundsCalculator.CalculateRect(rock, resetTransform: true));
        Assert.Equal(new(100, 0, 100), rock.Transform.Position);
    });

    [Fact]
    public void A_pooled_object_is_reset_to_the_transform_of_its_template() => WindowStage.Run(_ =>
    {
        var pool = new SceneObjectPool(path => new(path) { Transform = { LocalScale = new(2) } });
        var first = pool.Require("sheet", new(5), new(3), Quaternion.FromEuler(new(0, 90, 0)));
        pool.Release("sheet", first);

        Assert.Same(first, pool.Require("sheet"));
        Assert.Equal((default, Quaternion.Identity, new(2)),
            (first.Transform.LocalPosition, first.Transform.LocalRotation, first.Transform.LocalScale));
    });

    [Fact]
    public void The_debug_lines_around_an_object_dont_count_towards_its_bounds() => WindowStage.Run(stage =>
    {
        var thing = new SceneObject("Thing");
        thing.Add<MeshRenderer>().Mesh = new("Sheet") { Vertices = [default, new(0, 0, 8), new(8, 0, 0)], Triangles = [0, 1, 2] };
        var lines = thing.Add<DrawRendererBounds>();
        lines.calculateBounds = true;

        stage.Frames(3);
        Assert.Equal(new(8, 0, 8), lines.wholeBounds.Size);
    });

    [Fact]
    public void A_handler_registered_again_during_a_broadcast_receives_the_next_one()
    {
        var queue = new GameMessageQueue();
        var message = new GMMapObjectTransformChange();
        List<string> heard = [];
        Register("first", _ =>
        {
            if (heard.Count > 1) return;

            Leave("second");
            Leave("third");
            Register("second");
        });
        Register("second");
        Register("third");

        queue.BroadcastGameMessage(message);
        queue.BroadcastGameMessage(message);

        Assert.Equal(["first", "first", "second"], heard);

        void Leave(string name) => queue.RemoveGameMessageHandler(message.type, name);

        void Register(string name, Action<GameMessage>? then = null) => queue.RegisterGameMessageHandler(message.type, name, e =>
        {
            heard.Add(name);
            then?.Invoke(e);
        });
    }

    [Fact]
    public void Placeholders_between_dollar_signs_are_filled_in()
    {
        var parser = new TemplateParser();
        parser.SetReplacement("x", "1");
        parser.SetInput("a$x$b$y$");
        Assert.Equal("a1b", parser.Generate());

        parser.SetInput("a$x");
        Assert.Throws<FormatException>(parser.Generate);
    }

    static MapLayerLODConfig.LOD Level(float zoom) => new("", zoom, changeZoomThreshold: 2);

    static IEnumerable<(int, int)> CellsOf(Rect2D cells) =>
        from x in Enumerable.Range(cells.minX, cells.width) from y in Enumerable.Range(cells.minY, cells.height) select (x, y);
}
