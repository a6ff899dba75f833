/*
 * Drops one shared marker at a given position and starts the camera following it; each update then
 * moves the marker and reports its new position.
 */
namespace Skeln.Map;

/// <summary>A test object for developers that moves away with the camera following it.</summary>
public sealed class CameraFollowTargetTest : Component
{
    const float LookAtHeight = 3;

    static SceneObject? testObject;

    public float speed = 20;

    Vector3 endPos;

    public static void Test(Vector3 position)
    {
        // Later calls reuse the marker, so they only reposition it and restart the follow.
        if (testObject == null)
        {
            testObject = new("Sphere");
            var mark = testObject.Add<DrawBounds>();
            mark.bounds = new(default, Vector3.One);
            mark.worldSpace = false;
            mark.width = .05f;
        }

        testObject.GetOrAdd<CameraFollowTargetTest>().Create(position);
    }

    public void Create(Vector3 cityPos)
    {
        Transform.Position = cityPos;
        // High above the world origin: at speed 20, climbing from height 0 takes at least 500
        // seconds.
        endPos = new(0, 10000, 0);
        MapCameraMgr.StartFollowTarget(cityPos, catchDuration: 0, LookAtHeight);
    }

    protected override void OnUpdate()
    {
        Transform.Position = Utils.MoveTowards(Transform.Position, endPos, speed * Clock.Delta);
        // Sent after the move, or the camera would get the previous frame's position.
        MapCameraMgr.UpdateFollowTarget(Transform.Position);
    }
}
