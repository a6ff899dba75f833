using Skeln.Map;

namespace Client.Tests;

/// <summary>The map's camera above empty ground, with the game's real settings and input.</summary>
sealed class CameraRig : IMapTouchManager
{
    public const string World = "camera_setting", Parchment = "camera_setting_paper_lod";

    public static readonly Vector2 Middle = new(3600, 3600);

    readonly HostInput input = new();
    readonly WindowStage stage;

    CameraRig(WindowStage stage) => this.stage = stage;

    public WindowStage Player => stage;
    public Vector3 Position => MapCameraMgr.MapCameraRoot!.Transform.Position;

    /// <summary>The point of the ground in the middle of the view.</summary>
    public Vector2 Center => MapCameraMgr.MapCamera!.ViewCenter(Position).XZ;

    int IMapTouchManager.touchCount => input.touchCount;
    int IMapTouchManager.deviceTouchCount => input.deviceTouchCount;
    Vector2 IMapTouchManager.arrows => Input.Arrows;

    public static void Run(Action<CameraRig> test, string setting = World, float height = 60) => WindowStage.Run(stage =>
    {
        var rig = new CameraRig(stage);
        rig.Start(setting, height);
        try
        {
            test(rig);
        }
        finally
        {
            MapCameraMgr.Uninit();
            MapCameraMgr.UnsetCameraPositionChangingListener();
            MapTouchManager.SetTouchManagerImpl(new DummyTouchManagerImpl());
        }
    });

    public Vector2 GroundAt(Vector2 screenPoint) =>
        Utils.FromScreenToWorldPosition(MapCameraMgr.MapCamera!.firstCamera, screenPoint, 0).XZ;

    /// <summary>Turns the wheel by one notch every three frames.</summary>
    public void Wheel(Vector2 point, int notches)
    {
        for (int i = 0; i < Math.Abs(notches); i++)
        {
            Host.Wheel(point, Math.Sign(notches));
            stage.Frames(3);
        }
    }

    IMapTouch IMapTouchManager.GetTouch(int index) => input.GetTouch(index);
    void IMapTouchManager.Update() { }

    void Start(string setting, float height)
    {
        MapModule.InitEditor(MapConfig.CreateFromFile(MapDef.MAP_CONFIG_RES, new MapResourceMgrImpl(), this)!);

        var root = new SceneObject("MapCamera");
        root.Add<MapCameraBorderClampByCurve>();
        new SceneObject("MapCameraContainer", root).Add<Camera>();
        MapCameraMgr.Init(root);
        MapCameraMgr.SetActiveCameraSetting(setting);
        MapCameraMgr.SetCameraMoveLookAtRange(2100, 2100, 5100, 5100);
        MapCameraMgr.SetCameraPositionChangingListener((center, at, _) => Look(center, at));

        MapCameraMgr.MapCamera!.fieldOfView = MapCameraMgr.cameraSetting.GetFOVAtHeight(height);
        Look(Middle.OnGround, height);

        input.RegisterTouch();
        FrameUpdateMgr.RegisterRenderingUpdate(this, _ => MapCameraMgr.Update());
        stage.Frames();
    }

    static void Look(Vector3 center, float height) =>
        MapCameraMgr.MapCameraRoot!.Transform.Position = MapCameraMgr.MapCamera!.PositionFor(center, height);
}
