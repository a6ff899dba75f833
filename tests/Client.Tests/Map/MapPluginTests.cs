using Skeln.Map;

namespace Client.Tests;

public class MapPluginTests
{
    static readonly MapPluginLayerInfo hexes = new()
    {
        assemblyName = "Client.Tests",
        namespaceName = "Client.Tests",
        layerClassName = nameof(HexLayer),
        proxyLayerClassName = "HexProxy",
        runtimeSaveFileName = "hexes.bytes",
    };

    [Fact]
    public void Plugin_layers_are_created_by_name_from_a_list_that_survives_saving() => Stage.Run(() =>
    {
        string file = Path.Combine(Folders.Data, "plugins.bytes");
        MapPlugin.LoadPluginList("");
        MapPlugin.RegisterPluginLayerInfo(hexes);
        MapPlugin.SavePluginList(file);

        MapModuleResourceMgr.SetResourceManagerImpl(new DiskResourceMgr());
        MapPlugin.LoadPluginList(file);

        Assert.Equal([hexes], MapPlugin.pluginLayerInfos);
        var layer = Assert.IsType<HexLayer>(MapPlugin.CreatePluginLayer(nameof(HexLayer)));
        Assert.Equal("hexes.bytes", layer.pluginLayerInfo!.runtimeSaveFileName);
        Assert.Null(MapPlugin.CreatePluginLayer("Unknown"));
        Assert.Null(MapPlugin.GetPluginProxyLayerType(nameof(HexLayer)));

        MapPlugin.RegisterPluginLayerInfo(hexes with { layerTitle = "again" });
        Assert.Equal(["HexLayer has already been registered!"], Stage.TakeErrors());
        Assert.Equal("duplicated class name HexLayer", MapPlugin.CheckDuplication(hexes with { layerTitle = "again" }));
        MapPlugin.LoadPluginList("");
    });

    [Fact]
    public void A_property_can_only_be_read_as_its_own_type()
    {
        PropertyDatas set = new([new PropertyData<int[]>("cells", PropertyType.kPropertyIntArray, [1, 2])]);
        set.SetInt("level", 5);
        set.SetBool("open", true);

        Assert.Equal(5, set.GetInt("level"));
        Assert.Equal(0f, set.GetFloat("level"));
        Assert.False(set.GetBool("open"));
        Assert.Equal(Color.White, set.GetColor("level"));
        Assert.Throws<InvalidOperationException>(() => set.SetFloat("level", 1));

        var copy = set.Clone();
        ((PropertyData<int[]>)copy.FindProperty("cells")!).value[0] = 9;
        copy.SetVector3("place", new(1, 2, 3));
        Assert.Equal("""{"cells":[1,2],"level":5}""", set.ConvertToJsonString());
        Assert.Equal("""{"cells":[9,2],"level":5,"place":{"x":1,"y":2,"z":3}}""", copy.ConvertToJsonString());
        Assert.False(set.EqualTypeWith(copy));
    }

    [Theory]
    [InlineData("Res/oak_lod2.template", 2)]
    [InlineData("Res/oak.template", -1)]
    [InlineData("Res/oak_lod2_b.template", -1)]
    [InlineData("Res/oak_LOD2.template", -1)]
    public void The_lod_of_a_template_is_read_from_the_end_of_its_name(string path, int level) =>
        Assert.Equal(level, Utils.GetTemplateNameLOD(path));

    internal sealed class DiskResourceMgr : IMapResourceMgr
    {
        public bool Exists(string assetPath) => File.Exists(assetPath);
        public byte[]? LoadTextBytes(string assetPath) => File.ReadAllBytes(assetPath);
        public T? LoadResource<T>(string path) where T : EngineObject => null;
        public SceneObject? LoadSceneObject(string path) => null;
        public SceneObject? LoadTemplate(string path) => null;
        public Material? LoadMaterial(string path) => null;
        public Texture? LoadTexture(string path) => null;
        public Stream? LoadTextStream(string assetPath) => null;
        public void UnloadText(string assetPath) { }
    }
}

public sealed class HexLayer : MapPluginLayerBase
{
    public override int horizontalTileCount => 1;
    public override int verticalTileCount => 1;
    public override float tileWidth => 1;
    public override float tileHeight => 1;
    public override void OnDestroy() { }
    public override void RefreshObjectsInViewport() { }
    public override bool UpdateViewport(Rect newViewport, float newCameraZoom) => UpdateLODStatus(newCameraZoom);
    public override void LoadGameData() => CreateSceneObject(nameof(HexLayer));
    public override void SaveGameData(string folder) { }
    public override void SaveEditorData(string folder) { }
    public override bool LoadEditorData(string folder) => false;
}
