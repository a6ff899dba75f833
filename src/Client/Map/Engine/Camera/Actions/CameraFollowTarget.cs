namespace Skeln.Map;

/// <summary>Catches up with a moving point, then stays with it, until the player takes the camera.</summary>
public sealed class CameraFollowTarget(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    Vector3 currentPos, endPos;
    float catchSpeed, lookAtHeight;
    bool isFollowing;

    /// <param name="catchDuration">In seconds; 0 jumps there.</param>
    /// <param name="lookAtHeight">The camera's height over the point.</param>
    public void StartFollow(Vector3 target, float catchDuration, float lookAtHeight)
    {
        this.lookAtHeight = lookAtHeight;
        endPos = PositionFor(target);
        float distance = Vector3.Distance(endPos, MapCameraMgr.updatedCameraPosition);
        catchSpeed = catchDuration > 0 ? distance / catchDuration : 0;
        isFollowing = catchSpeed == 0;
        enabled = true;
    }

    /// <param name="lookAtHeight">0 keeps the present one.</param>
    public void UpdateTarget(Vector3 target, float lookAtHeight)
    {
        if (!enabled) return;

        if (lookAtHeight != 0) this.lookAtHeight = lookAtHeight;
        endPos = PositionFor(target);
    }

    /// <summary>Stops without calling back.</summary>
    public void Cancel()
    {
        isFollowing = false;
        enabled = false;
    }

    public override void Update(Vector3 currentCameraPos) => currentPos = currentCameraPos;

    public override Vector3 GetTargetPosition()
    {
        if (isFollowing) return endPos;

        var position = Utils.MoveTowards(currentPos, endPos, catchSpeed * Clock.Delta);
        isFollowing = position == endPos;
        return position;
    }

    protected override void OnFinishImpl() => Cancel();

    Vector3 PositionFor(Vector3 target) => MapCameraMgr.MapCamera!.PositionFor(target, lookAtHeight);
}

/// <summary>A thing that runs off with the camera behind it, for developers.</summary>
public sealed class CameraFollowTargetTest : Component
{
    const float LookAtHeight = 3;

    static SceneObject? testObject;

    public float speed = 20;

    Vector3 endPos;

    public static void Test(Vector3 position)
    {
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
        endPos = new(0, 10000, 0);
        MapCameraMgr.StartFollowTarget(cityPos, catchDuration: 0, LookAtHeight);
    }

    protected override void OnUpdate()
    {
        Transform.Position = Utils.MoveTowards(Transform.Position, endPos, speed * Clock.Delta);
        MapCameraMgr.UpdateFollowTarget(Transform.Position);
    }
}
