using Skeln.Map;

namespace Client.Tests;

public class MapObjectTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)] // notifies by whole cells
    public void Objects_are_notified_when_they_enter_and_leave_the_view(bool useRectDifference) => Stage.Run(() =>
    {
        _ = new Skeln.Map.Map("empty", default);
        var cull = new CullManager(
            default, gridSize: 10, mapWidth: 100, mapHeight: 100, updateDeltaDistanceThreshold: 0, useRectDifference);
        HashSet<object?> seen = [];
        cull.RegisterCircle(1, 25, 25, Hear, "middle", out _);
        cull.RegisterRectangle(2, 2, 55, 25, Hear, "right", out _);
        long gone = cull.RegisterCircle(1, 27, 25, Hear, "gone", out _);
        Assert.True(cull.UnregisterCullObject(gone));
        Assert.False(cull.UnregisterCullObject(gone));

        cull.UpdateViewport(new(10, 10, 25, 25));
        Assert.Equal(["middle"], seen);
        cull.UpdateViewport(new(40, 10, 25, 25));
        Assert.Equal(["right"], seen);
        cull.UpdateViewport(new(80, 80, 5, 5));
        Assert.Empty(seen);

        // A coordinate beyond the right border must not wrap to the next row.
        Assert.Equal(0, cull.RegisterCircle(1, 105, 25, Hear, "beyond", out bool isVisible));
        Assert.False(isVisible);
        Assert.Equal(["invalid coordinate 105_25"], Stage.TakeErrors());
        Skeln.Map.Map.currentMap = null;

        void Hear(long id, object? thing, bool visible)
        {
            if (visible) seen.Add(thing);
            else seen.Remove(thing);
        }
    });

    [Fact]
    public void Models_load_by_priority_once_for_each_object_that_is_still_there() => Stage.Run(() =>
    {
        var map = new Skeln.Map.Map("empty", default);
        List<int> loaded = [];
        var tasks = new ModelLoadingTaskManager();
        for (int id = 1; id <= 6; id++)
            _ = new ModelData(id, 0, default, Quaternion.Identity, Vector3.One, null, calculateBounds: false);
        foreach (var (id, priority) in (List<(int, float)>)[(1, 5), (2, 0), (3, 0), (4, 1), (5, 1)])
            Assert.True(tasks.AddTask(new Load(id, priority, loaded)));
        Assert.False(tasks.AddTask(new Load(1, 0, loaded)));
        Assert.True(tasks.AddTask(new Load(6, 2, null!)));

        tasks.CancelTask(5);
        map.DestroyObject(4);
        while (tasks.count > 0) tasks.Update();

        // A task that fails doesn't stop the others.
        Assert.Equal([3, 2, 1], loaded);
        Assert.Single(Stage.TakeErrors());
        Skeln.Map.Map.currentMap = null;
    });

    [Theory]
    [InlineData("0 1 2", "0 1 2 2")]
    [InlineData("0 2", "0 0 0 0")]
    [InlineData("1", "1 1 1 1")]
    [InlineData("1 2", "1 1 1 1")]
    public void A_template_shows_a_file_that_exists_at_every_lod(string files, string shown) => Stage.Run(() =>
    {
        string path = Path.Combine(Folders.Data, "oak_lod");
        foreach (string level in files.Split(' ')) File.WriteAllText($"{path}{level}.template", "");
        MapModuleResourceMgr.SetResourceManagerImpl(new MapPluginTests.DiskResourceMgr());

        var oak = new ModelTemplate(1, $"{path}{files[0]}.template", default);

        Assert.Equal(shown.Split(' ').Select(level => $"{path}{level}.template"), Enumerable.Range(0, 4).Select(oak.GetLODTemplatePath));
    });

    sealed class Load : ModelLoadingTask
    {
        readonly List<int> loaded;

        public Load(int id, float priority, List<int> loaded)
        {
            this.loaded = loaded;
            Init(id, (model, success) => Assert.Equal((null, false), (model, success)), priority);
        }

        public override void OnDestroy() { }

        protected override ModelBase? LoadImpl(IMapObjectData data)
        {
            loaded.Add(data.GetEntityID());
            return null;
        }
    }
}
