using Skeln.Map;

namespace Client.Tests;

public class CameraLimitTests
{
    [Fact]
    public void With_a_clamped_border_the_edges_of_the_picture_stay_in_the_range() => CameraRig.Run(rig =>
    {
        MapCameraMgr.SetCameraMoveLookAtRange(3500, 3500, 3700, 3700);
        var config = new BorderClampConfig { curve = new(new CurveKey(60, 20)), topMinOffset = 5, topMaxOffset = 5 };
        MapCameraMgr.SetBorderClampConfig(config, null);

        MapCameraMgr.MoveCameraToTarget(9000, 9000, 0, null, false, clampToBorder: true);
        rig.Player.Frames();

        Assert.Equal(3700 - 15, rig.Center.X, .01f);
        Assert.Equal(3700, rig.Center.Y, .01f);
    });

    [Theory]
    [InlineData(CameraAutoUpdateState.InWorld, 0, 16)]
    [InlineData(CameraAutoUpdateState.InTransitionRange, 14, 14)]
    [InlineData(CameraAutoUpdateState.InCityRange, 0, 12)]
    public void Cities_lower_the_minimum_camera_height(CameraAutoUpdateState state, float asked, float lowest) => CameraRig.Run(rig =>
    {
        var action = new CameraAutoUpdateHeight(CameraActionType.AutoUpdateHeight);
        MapCameraMgr.AddGlobalAction(action);
        MapCameraMgr.SetAutoUpdateTargetHeight(asked, state);
        rig.Player.Frames();

        Assert.Equal(lowest, MapCameraMgr.currentMinimumHeight);
        rig.Player.Frames();
        Assert.Equal(16, MapCameraMgr.currentMinimumHeight);
    });

    /// <summary>A 45-degree slope begins 20 units east of the camera, which moves towards it.</summary>
    [Fact]
    public void The_camera_rises_when_it_runs_into_a_mountain() => CameraRig.Run(rig =>
    {
        var foot = rig.Position with { Y = 0 };
        var mountain = new MapCameraCollider(
            [
                .. new Vector3[] { new(20, 0, -500), new(20, 0, 500), new(220, 200, 500), new(220, 200, -500) }
                    .Select(corner => foot + corner),
            ],
            [0, 1, 2, 0, 2, 3]);
        MapCameraMgr.AddGlobalAction(new CameraCollisionResolve(CameraActionType.CollisionResolve, 10, 40, 100));

        // Following a target still checks for collisions, unlike a move to a target.
        MapCameraMgr.StartFollowTarget(CameraRig.Middle.X + 80, CameraRig.Middle.Y, catchDuration: 2);
        rig.Player.Seconds(.8f);
        Assert.Equal(40, rig.Position.Y, .01f);

        rig.Player.Seconds(.7f);
        Assert.InRange(rig.Position.Y, 40.5f, 60);
        mountain.OnDestroy();
    }, height: 40);

    [Theory]
    [InlineData(5, 5, 8, 5, 8, 5)] // stays inside
    [InlineData(5, 5, 15, 6, 10, 6)] // slides along the edge
    [InlineData(5, 5, 15, 25, 10, 10)] // ends in a corner
    public void The_view_slides_along_the_edge_of_its_area(float x, float z, float toX, float toZ, float endX, float endZ)
    {
        var area = new CameraClampInRegion();
        area.SetRegion([new(0, 0, 0), new(0, 0, 10), new(10, 0, 10), new(10, 0, 0)]);

        area.ClampAndSlide(new(x, 0, z), new(toX, 0, toZ), out var end);

        Assert.InRange(Vector2.Distance(new(endX, endZ), end.XZ), 0, .001f);
    }

    [Fact]
    public void A_camera_setting_uses_its_own_angle_not_that_of_the_rig() => CameraRig.Run(rig =>
    {
        var setting = new MapCameraSetting();
        setting.Load("Assets/Res/map/config/camera_setting_paper_lod.bytes");

        Assert.Equal(7100 * 50, setting.GetCameraDXF("min"), 1f);
        Assert.True(setting.GetDistFovByVDF(7200 * 50, out float distance, out float fov));
        Assert.Equal((7200, 50), (distance, fov));
    });

    [Fact]
    public void Distance_and_field_of_view_are_interpolated_between_two_heights()
    {
        Assert.True(MapCameraSetting.GetDistFovWithTwoCameraInfo(10, 20, 30, 40, 20 * 30, out double distance, out double fov));
        Assert.Equal((20, 30), (Math.Round(distance, 9), Math.Round(fov, 9)));
        Assert.False(MapCameraSetting.GetDistFovWithTwoCameraInfo(10, 20, 30, 40, 1201, out _, out _));
    }
}
