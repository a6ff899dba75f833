namespace Skeln;

/// <summary>
/// Runs an action at the pace of a track's route, which may tarry, hurry and turn back. Without that track it goes evenly.
/// </summary>
public sealed class TrackAction(UICostantAction action, string trackName) : UIAction
{
    readonly TrackInfo? track = TrackMgr.GetTrack(trackName);

    UICostantAction action = action;

    float passed;

    /// <summary>The seconds that the action has been told to advance.</summary>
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

        // Once the time is up an endless step ends the action, wherever its route has led it.
        bool hasTimeLeft = passed < time;
        float step = hasTimeLeft ? PaceAt(passed / time) * time - told : float.PositiveInfinity;
        told += step;
        action.Update(step);
        if (action.IsEnd()) Stop();
    }

    float PaceAt(float share) => track?.RouteCurve.At(share) ?? share;
}
