/*
 * Plays touches and wheel turns into the map and checks how the camera answers. Most tests
 * remember the ground point under the finger, perform a gesture, project that point back to the
 * screen and measure the distance in pixels. CameraRig.Run supplies the camera, at a height of 60
 * unless a test asks for another, and the simulated player, whose calls also let the frames pass.
 * Hijacker and camera ranges are set through static classes, not through the rig.
 */
using Skeln.Map;

namespace Client.Tests;

public class CameraGestureTests
{
    /// <summary>How far the ground may drift from the finger, in pixels.</summary>
    const float Slip = 1;

    static readonly Vector2 Finger = new(300, 1400);

    [Theory]
    [InlineData(CameraRig.World, 12, 400, 8)]
    [InlineData(CameraRig.World, 800, 400, 8)]
    [InlineData(CameraRig.World, 60, 60, 60)] // one pixel per frame is below the threshold for a moving finger
    [InlineData(CameraRig.Parchment, 7200, 400, 8)]
    public void The_ground_stays_under_the_finger(string setting, float height, float distance, int frames) => CameraRig.Run(rig =>
    {
        var grabbed = rig.GroundAt(Finger);

        rig.Player.Press(Finger);
        // The path is diagonal, so both axes are covered: a distance of 400 leads from (300, 1400)
        // to (700, 1200).
        var end = Finger + new Vector2(distance, -distance / 2);
        rig.Player.MoveTo(end, frames);
        rig.Player.Frames();

        Assert.InRange(Vector2.Distance(end, ScreenPointOf(grabbed)), 0, Slip);
        // A drag with one finger may only shift the camera; its height has to stay exactly the
        // same.
        Assert.Equal(height, rig.Position.Y);
    }, setting, height);

    [Theory]
    [InlineData(60, 3)]
    [InlineData(60, -3)]
    [InlineData(700, -2)] // stops at the greatest height
    [InlineData(13, 3)] // and at the lowest
    public void The_ground_stays_under_the_pointer_while_the_wheel_turns(float height, int notches) => CameraRig.Run(rig =>
    {
        var pointed = rig.GroundAt(Finger);

        // Positive notches lower the camera and negative ones raise it.
        rig.Wheel(Finger, notches);

        // Without this check a wheel that does nothing would pass, since the ground wouldn't move
        // either.
        Assert.NotEqual(height, rig.Position.Y);
        Assert.InRange(Vector2.Distance(Finger, ScreenPointOf(pointed)), 0, Slip);
    }, height: height);

    [Fact]
    public void Wheel_notches_zoom_from_a_street_to_the_edge_of_the_world_and_back() => CameraRig.Run(rig =>
    {
        // Thirty notches are more than the way needs in either direction, so the camera ends at
        // its limits, 820 and 12.
        rig.Wheel(Finger, -30);
        Assert.Equal(820, rig.Position.Y, 1f);

        rig.Wheel(Finger, 30);
        Assert.Equal(12, rig.Position.Y, .1f);
    }, height: 12);

    [Fact]
    public void One_notch_inward_lowers_the_camera_from_the_parchment() =>
        CameraRig.Run(rig =>
        {
            rig.Wheel(Finger, 1);

            // A single notch must have an effect, but a small one: between 10 and 100 units from
            // 7200.
            Assert.InRange(rig.Position.Y, 7100, 7190);
        }, CameraRig.Parchment, 7200);

    [Fact]
    public void A_fling_continues_in_the_direction_of_the_finger_and_comes_to_rest() => CameraRig.Run(rig =>
    {
        rig.Player.Drag(Finger, Finger + new Vector2(600, 0), fling: true);
        float released = rig.Center.X;
        // The fling has to end within 2.2 s. The further half second shows that the centre no
        // longer moves at all.
        rig.Player.Seconds(2.2f);
        var rested = rig.Center;
        rig.Player.Seconds(.5f);

        // The map follows the finger to the right, so the camera's centre moves to a smaller X.
        Assert.True(rested.X < released - 3);
        Assert.Equal(rested, rig.Center);
    });

    [Theory]
    [InlineData(600)]
    [InlineData(90)]
    public void A_fling_travels_the_same_distance_at_any_frame_rate(float distance) => CameraRig.Run(rig =>
    {
        // The run at 30 frames a second is the measure for the other two, which may differ from it
        // by 3 percent.
        float way = Fling(30);

        Assert.Equal(way, Fling(60), tolerance: way * .03f);
        Assert.Equal(way, Fling(120), tolerance: way * .03f);

        float Fling(int framesASecond)
        {
            Stage.FrameTime = 1f / framesASecond;
            // Taken before the drag, so the result covers drag and fling together. Each run starts
            // where the last one ended, which is why only the difference counts.
            float start = rig.Center.X;
            rig.Player.Drag(Finger, Finger + new Vector2(distance, 0), fling: true);
            rig.Player.Seconds(2.2f);
            return start - rig.Center.X;
        }
    });

    [Fact]
    public void A_finger_that_rests_before_it_lifts_causes_no_fling() => CameraRig.Run(rig =>
    {
        rig.Player.Drag(Finger, Finger + new Vector2(600, 0));
        var released = rig.Center;
        rig.Player.Seconds(1);

        Assert.Equal(released, rig.Center);
    });

    [Fact]
    public void The_view_stops_at_the_border_of_its_range_or_springs_back_to_it() => CameraRig.Run(rig =>
    {
        MapCameraMgr.SetCameraMoveLookAtRange(3595, 2100, 5100, 5100);
        // Without a bounce range the view stops exactly at the border, the smallest X allowed.
        Assert.Equal(3595, DragPastBorder(), .01f);

        MapCameraMgr.SetCameraDragBounceRange(12);
        // With a bounce range of 12 the finger can pull the view to 3595 - 12 = 3583. After the
        // release it returns to the border.
        Assert.Equal(3583, DragPastBorder(), .1f);
        Assert.Equal(3595, rig.Center.X, .01f);

        // The wheel must still work after the view has sprung back.
        rig.Wheel(Finger, -1);
        Assert.NotEqual(60, rig.Position.Y);

        float DragPastBorder()
        {
            rig.Player.Press(Finger);
            // The target is the same each time, so the later calls hold the finger there while the
            // camera gets more frames to reach its limit.
            for (int i = 0; i < 3; i++) rig.Player.MoveTo(Finger + new Vector2(700, 0));
            // Must be read before the release, which lets the view spring back during the
            // following half second.
            float farthest = rig.Center.X;
            rig.Player.Release();
            rig.Player.Seconds(.5f);
            return farthest;
        }
    });

    [Fact]
    public void The_wheel_over_a_list_doesnt_zoom_the_map() => CameraRig.Run(rig =>
    {
        MapTouchManager.SetHijacker(new CapturingInterface());
        rig.Wheel(Finger, -2);
        // The hijacker is static, so it is removed before the check can fail and leave it in
        // place.
        MapTouchManager.SetHijacker(null);

        Assert.Equal(60, rig.Position.Y);
    });

    [Fact]
    public void Two_fingers_pinch_around_their_middle_and_the_camera_is_free_afterwards() => CameraRig.Run(rig =>
    {
        var middle = new Vector2(540, 900);
        var held = rig.GroundAt(middle);
        for (int step = 0; step <= 10; step++)
        {
            // The fingers move from 200 to 600 pixels apart. Three times the distance means a
            // third of the height, 60 / 3 = 20; the upper limit of 27 leaves room for a pinch that
            // takes effect late.
            var reach = new Vector2(100 + 20 * step, 0);
            var phase = step == 0 ? TouchPhase.Began : TouchPhase.Moved;
            Host.Touch(0, middle - reach, phase);
            Host.Touch(1, middle + reach, phase);
            rig.Player.Frames();
        }

        Assert.InRange(rig.Position.Y, 20, 27);
        Assert.InRange(Vector2.Distance(middle, ScreenPointOf(held)), 0, Slip);

        Host.Touch(0, middle, TouchPhase.Ended);
        Host.Touch(1, middle, TouchPhase.Ended);
        rig.Player.Frames(3);
        // A camera still held by the pinch wouldn't follow. The wait is twice the catch duration,
        // so the target must have been reached.
        MapCameraMgr.StartFollowTarget(3700, 3600, catchDuration: .2f);
        rig.Player.Seconds(.4f);

        Assert.True(MapCameraMgr.IsFollowing());
        Assert.Equal(3700, rig.Center.X, .01f);
    });

    [Fact]
    public void Two_fingers_moving_in_the_same_direction_drag_the_map() => CameraRig.Run(rig =>
    {
        // Both fingers take the same way and stay 280 pixels apart, so there is nothing to zoom.
        Vector2 left = new(400, 900), right = new(680, 900), way = new(200, -100);
        var held = rig.GroundAt((left + right) / 2);
        for (int step = 0; step <= 10; step++)
        {
            var phase = step == 0 ? TouchPhase.Began : TouchPhase.Moved;
            Host.Touch(0, left + way * step / 10, phase);
            Host.Touch(1, right + way * step / 10, phase);
            rig.Player.Frames();
        }

        // If only one finger moves, the map follows the middle of the two.
        Host.Touch(0, left + way + new Vector2(40, 0), TouchPhase.Moved);
        rig.Player.Frames();

        // The last move brought the fingers from 280 to 240 pixels apart, yet the height must not
        // change. Their middle moved by half of the 40 pixels, hence the 20.
        Assert.Equal(60, rig.Position.Y, .01f);
        Assert.InRange(Vector2.Distance((left + right) / 2 + way + new Vector2(20, 0), ScreenPointOf(held)), 0, 2 * Slip);
    });

    /// <summary>
    /// The reverse of the rig's GroundAt: takes a point on the ground back to the pixel where the
    /// camera shows it.
    /// </summary>
    static Vector2 ScreenPointOf(Vector2 ground) => MapCameraMgr.MapCamera!.WorldToScreenPoint(ground.OnGround).XY;

    /// <summary>Reports every touch as one on a part of the interface that captures it.</summary>
    sealed class CapturingInterface : IMapTouchHijacker
    {
        public int GetTouchCount(IMapTouchManager touchManager) => touchManager.touchCount;
        public void Update(IMapTouchManager touchManager) { }

        public IMapTouch GetTouch(IMapTouchManager touchManager, int index)
        {
            // Passes the real touch on and only marks it as captured, so the map still sees its
            // position and phase.
            var touch = touchManager.GetTouch(index);
            touch.blockUIDrag = true;
            return touch;
        }
    }
}
