using Skeln.Map;

namespace Client.Tests;

public class CameraMoveTests
{
    static readonly Vector2 There = new(3900, 3300);

    static void Move(string kind, Action? onReach)
    {
        switch (kind)
        {
            case "target": MapCameraMgr.MoveCameraToTarget(There.X, There.Y, "city_out", .3f, .4f, onReach, false, false); break;
            case "reversed": MapCameraMgr.MoveCameraToTargetRev(There.X, There.Y, "city_out", .3f, .4f, onReach); break;
            case "straight": MapCameraMgr.MoveCameraStraightToTarget(There.X, There.Y, "city_out", .3f, .4f, onReach, false); break;
        }
    }

    [Theory]
    [InlineData("target")]
    [InlineData("reversed")]
    [InlineData("straight")]
    public void A_move_ends_above_its_target_at_the_requested_height(string kind) => CameraRig.Run(rig =>
    {
        int reached = 0;
        Move(kind, () => reached++);
        rig.Player.Seconds(.5f);
        Assert.True(MapCameraMgr.isMovingToTarget);
        rig.Player.Seconds(.4f);

        Assert.Equal(1, reached);
        Assert.False(MapCameraMgr.isMovingToTarget);
        Assert.Equal(150, rig.Position.Y, .01f);
        Assert.InRange(Vector2.Distance(There, rig.Center), 0, .01f);
    });

    [Fact]
    public void A_move_over_a_flat_map_ends_at_the_requested_position_and_size() => CameraRig.Run(rig =>
    {
        int reached = 0;
        MapCameraMgr.AddGlobalAction(new CameraMoveToTarget2D(CameraActionType.MoveToTarget));
        MapCameraMgr.MoveCameraToTarget2D(There.X, There.Y, 90, .3f, .4f, () => reached++, forceMoving: false, clampToBorder: true);
        rig.Player.Seconds(.2f);
        Assert.True(MapCameraMgr.clampBorder);
        rig.Player.Seconds(.7f);

        Assert.Equal((1, false, false), (reached, MapCameraMgr.isMovingToTarget, MapCameraMgr.clampBorder));
        Assert.Equal(90, MapCameraMgr.MapCamera!.orthographicSize, .01f);
        Assert.InRange(Vector2.Distance(There, rig.Position.XZ), 0, .01f);
    });

    /// <summary>Otherwise the player couldn't drag the map for the length of the move.</summary>
    [Theory]
    [InlineData("target")]
    [InlineData("reversed")]
    [InlineData("straight")]
    public void A_move_to_the_current_camera_position_ends_at_once(string kind) => CameraRig.Run(rig =>
    {
        Move(kind, null);
        rig.Player.Seconds(1);

        bool reached = false;
        Move(kind, () => reached = true);
        rig.Player.Frames(2);
        Assert.True(reached);
    });

    [Theory]
    [InlineData(false, 3700)]
    [InlineData(true, 3800)]
    public void Only_a_forced_request_redirects_a_running_move(bool forced, float expected) => CameraRig.Run(rig =>
    {
        List<string> reached = [];
        MapCameraMgr.MoveCameraToTarget(3700, 3600, .5f, () => reached.Add("first"), false, false);
        rig.Player.Seconds(.2f);
        MapCameraMgr.MoveCameraToTarget(3800, 3600, .5f, () => reached.Add("second"), forced, false);
        rig.Player.Seconds(1);

        Assert.Equal(expected, rig.Center.X, .01f);
        Assert.Equal([forced ? "second" : "first"], reached);
    });

    /// <summary>The parchment cancels a zoom in this way whenever the camera rises to it.</summary>
    [Fact]
    public void A_zoom_after_an_interrupted_one_takes_its_full_time() => CameraRig.Run(rig =>
    {
        float start = rig.Position.Y;
        Rise();
        MapCameraMgr.StopMovingToTargetRev();
        MapCameraMgr.MoveCameraToTargetInstantly(MapCameraMgr.MapCamera!.PositionFor(CameraRig.Middle.OnGround, start));
        rig.Player.Seconds(1);

        Rise();

        void Rise()
        {
            MapCameraMgr.MoveCameraToTargetRevHeight(There.X, There.Y, 600, .5f, .5f, null);
            rig.Player.Seconds(.2f);
            Assert.InRange(rig.Position.Y, start + 1, 500);
        }
    });

    [Fact]
    public void A_jump_keeps_the_exact_camera_height() => CameraRig.Run(rig =>
    {
        MapCameraMgr.MoveCameraToTargetLookAtInstantly(There.X, There.Y);
        rig.Player.Frames();

        Assert.Equal(7200, rig.Position.Y);
        Assert.InRange(Vector2.Distance(There, rig.Center), 0, .01f);
    }, CameraRig.Parchment, 7200);

    /// <summary>The lowest level of the parchment does this when the camera drops from it during a move.</summary>
    [Fact]
    public void A_move_survives_the_change_from_the_parchment_to_the_land() => CameraRig.Run(rig =>
    {
        bool reached = false;
        MapCameraMgr.MoveCameraToTarget(There.X, There.Y, "city_world", .2f, 1, () => reached = true, true, false);
        rig.Player.Until(() => rig.Position.Y < 7190);

        MapCameraMgr.SaveMoveToTargetState(keepOriginalDuration: true);
        MapCameraMgr.SetActiveCameraSetting(CameraRig.World);
        var above = MapCameraMgr.MapCamera!.PositionFor(There.OnGround, 800);
        MapCameraMgr.MoveCameraToTargetInstantly(above, () => MapCameraMgr.RestoreMoveToTargetState(angleChanged: true));
        rig.Player.Seconds(1.2f);

        Assert.True(reached);
        Assert.Equal(60, rig.Position.Y, .01f);
        Assert.InRange(Vector2.Distance(There, rig.Center), 0, .05f);
    }, CameraRig.Parchment, 7200);

    [Theory]
    [InlineData("a finger")]
    [InlineData("the arrow keys")]
    public void The_camera_follows_a_point_until_the_player_moves_the_view(string way) => CameraRig.Run(rig =>
    {
        int stopped = 0;
        Action count = () => stopped++;
        MapCameraMgr.CameraStopFollowTargetCallback += count;
        MapCameraMgr.StartFollowTarget(3610, 3600, catchDuration: .1f);
        for (int i = 0; i < 20; i++)
        {
            MapCameraMgr.UpdateFollowTarget(3610 + i, 3600);
            rig.Player.Frames();
        }

        Assert.Equal(3629, rig.Center.X, .01f);

        if (way == "a finger") rig.Player.Drag(new Vector2(500, 900), new Vector2(300, 900));
        else rig.Player.Keys("Right", seconds: .5f);
        MapCameraMgr.CameraStopFollowTargetCallback -= count;
        Assert.False(MapCameraMgr.IsFollowing());
        Assert.True(rig.Center.X > 3631, $"{rig.Center}");
        Assert.Equal(1, stopped);
    });

    [Fact]
    public void A_curve_zoom_ends_tilted_at_street_level() => CameraRig.Run(rig =>
    {
        MapCameraMgr.SetActiveCameraSetting("camera_setting_fte");
        MapCameraMgr.StartCurveZoom(0, 4.36f, 5, .3f, null);
        rig.Player.Seconds(.4f);

        Assert.Equal(4.36f, rig.Position.Y, .001f);
        Assert.Equal(5, MapCameraMgr.MapCameraRoot!.Transform.Euler.X, .01f);
    }, height: 20);

    [Fact]
    public void Dragging_away_from_a_city_raises_the_camera() => CameraRig.Run(rig =>
    {
        rig.Player.Resize(1080, 1920);
        MapCameraMgr.EnableChangeCameraHeight(CameraRig.Middle.OnGround, 2, new(12, 60), new(1, 1), new(100, 100));
        rig.Player.Drag(new Vector2(900, 900), new Vector2(100, 900));
        float risen = rig.Position.Y;
        rig.Player.Drag(new Vector2(100, 900), new Vector2(900, 900));

        Assert.InRange(risen, 13, 17);
        Assert.Equal(risen, rig.Position.Y, .01f);
    }, height: 12);

    [Fact]
    public void A_shake_ends_where_it_began() => CameraRig.Run(rig =>
    {
        var container = MapCameraMgr.MapCamera!.transform;
        MapCameraMgr.Shake(.5f, range: .5f, speed: 200);
        rig.Player.Frames(3);
        Assert.NotEqual(default, container.LocalPosition);

        rig.Player.Seconds(.6f);
        Assert.Equal(default, container.LocalPosition);
        Assert.Equal(CameraRig.Middle.X, rig.Center.X, .01f);
    });
}
