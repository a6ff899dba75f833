namespace Skeln.Map;

/// <summary>Catches up with a moving point, then stays with it, until the player takes the camera.</summary>
public sealed class CameraFollowTarget(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    Vector3 mCurrentPos, mEndPos;
    float mCatchSpeed, mLookAtHeight;
    bool mIsFollowing;

    /// <param name="catchDuration">In seconds; 0 jumps there.</param>
    /// <param name="lookAtHeight">Of the camera over the point.</param>
    public void StartFollow(Vector3 target, float catchDuration, float lookAtHeight)
    {
        mLookAtHeight = lookAtHeight;
        mEndPos = PositionFor(target);
        float distance = Vector3.Distance(mEndPos, MapCameraMgr.updatedCameraPosition);
        mCatchSpeed = catchDuration > 0 ? distance / catchDuration : 0;
        mIsFollowing = mCatchSpeed == 0;
        enabled = true;
    }

    /// <param name="lookAtHeight">0 keeps the present one.</param>
    public void UpdateTarget(Vector3 target, float lookAtHeight)
    {
        if (!enabled) return;

        if (lookAtHeight != 0) mLookAtHeight = lookAtHeight;
        mEndPos = PositionFor(target);
    }

    /// <summary>Nobody is told.</summary>
    public void Cancel()
    {
        mIsFollowing = false;
        enabled = false;
    }

    public override void Update(Vector3 currentCameraPos) => mCurrentPos = currentCameraPos;

    public override Vector3 GetTargetPosition()
    {
        if (mIsFollowing) return mEndPos;

        var position = Utils.MoveTowards(mCurrentPos, mEndPos, mCatchSpeed * Clock.Delta);
        mIsFollowing = position == mEndPos;
        return position;
    }

    protected override void OnFinishImpl() => Cancel();

    Vector3 PositionFor(Vector3 target) => MapCameraMgr.MapCamera!.PositionFor(target, mLookAtHeight);
}

/// <summary>For developers: a thing that runs off, with the camera behind it.</summary>
public sealed class CameraFollowTargetTest : Component
{
    const float LookAtHeight = 3;

    static SceneObject? mTestObject;

    public float speed = 20;

    Vector3 mEndPos;

    public static void Test(Vector3 position)
    {
        if (mTestObject == null) mTestObject = new("Sphere");
        mTestObject.GetOrAdd<CameraFollowTargetTest>().Create(position);
    }

    public void Create(Vector3 cityPos)
    {
        Transform.Position = cityPos;
        mEndPos = new(0, 10000, 0);
        MapCameraMgr.StartFollowTarget(cityPos, catchDuration: 0, LookAtHeight);
    }

    protected override void OnUpdate()
    {
        Transform.Position = Utils.MoveTowards(Transform.Position, mEndPos, speed * Clock.Delta);
        MapCameraMgr.UpdateFollowTarget(Transform.Position);
    }
}
