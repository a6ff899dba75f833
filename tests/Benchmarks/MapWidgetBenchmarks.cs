using BenchmarkDotNet.Attributes;
using cspb;
using Logic;
using Render;
using Skeln;
using Skeln.Map;
using UI;

namespace Benchmarks;

/// <summary>
/// One frame in which the widgets above many cities follow a moving camera to their new positions. Drawing isn't counted.
/// </summary>
public class MapWidgetBenchmarks : InterfaceBenchmarks
{
    SceneObject root = null!;
    float turn;

    [Params(300, 1200)]
    public int Widgets { get; set; }

    [Benchmark]
    public void Follow()
    {
        turn += .01f;
        root.Transform.Position = new(3600 + 40 * MathF.Sin(turn), 60, 3570 + 40 * MathF.Cos(turn));
        FrameUpdateMgr.LateUpdate(.016f);
    }

    public override void Close()
    {
        MapCameraMgr.Uninit();
        base.Close();
    }

    protected override void Prepare()
    {
        root = new SceneObject("MapCamera");
        root.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 4);
        new SceneObject("MapCameraContainer", root).Add<Camera>();
        MapModule.InitEditor(MapConfig.CreateFromFile(MapDef.MAP_CONFIG_RES, new MapResourceMgrImpl(), new DummyTouchManagerImpl())!);
        MapCameraMgr.Init(root);

        if (!LMapEntityManager.I.Inited) LMapEntityManager.I.Init();
        UIMapWidgets.Instance.Active = true;
        for (int i = 1; i <= Widgets; i++)
        {
            LMapEntityManager.I.OnWildMapViewClient([City(i)], []);
            UIMapWidgets.Instance.AddWidget(new Standing(i), isForce: true);
        }
    }

    static EntityInfo City(int id) => new()
    {
        ID = id,
        type = MapUnitPlayerCity,
        owner = new() { ID = id, name = $"Lord {id}", unionNickName = "SUN" },
        position = new() { position = new Coord { X = 3_600_000 + id % 40 * 1000, Z = 3_600_000 + id / 40 * 1000 } },
        property = new() { mapCity = new() { level = id % 30 } },
    };

    /// <summary>A map entity that only has a position.</summary>
    sealed class Standing(long id) : Entity(id)
    {
        protected override void OnLoad() { }
        protected override void OnRefresh(EntityInfo info) { }
        protected override void OnDestroy() { }
    }
}
