namespace Skeln;

/// <summary>
/// Runs an action at the pace of a track, which may slow down, speed up or go backwards. If there is no such track, the pace is constant.
/// </summary>
public sealed class TrackAction(UICostantAction action, string trackName) : UIAction
{
    readonly TrackInfo? track = TrackMgr.GetTrack(trackName);

    UICostantAction action = action;

    float passed;

    /// <summary>Sum of the seconds passed to the action so far.</summary>
    float told;

    public override UIAction Clone()
    {
        var copy = (TrackAction)base.Clone();
        copy.action = (UICostantAction)action.Clone();
        return copy;
    }

    protected override void Advance(float deltaTime)
    {
        if (!action.IsStart())
        {
            action.StartWithSceneObject(mObj);
            return;
        }

        float time = action.GetDuration();
        passed += deltaTime;

        // When the time is up, an infinite step completes the action, wherever the track has left it.
        bool hasTimeLeft = passed < time;
        float step = hasTimeLeft ? ProgressAt(passed / time) * time - told : float.PositiveInfinity;
        told += step;
        action.Update(step);
        if (action.IsEnd()) Stop();
    }

    float ProgressAt(float share) => track?.RouteCurve.At(share) ?? share;
}
