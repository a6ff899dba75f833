namespace G4;

public enum AnimationEventType { BeginShowReward, ShowNextReward, FTEHordeChooseBGSwitchEnd }

/// <summary>Lets an event in a clip raise one of the client's events.</summary>
public sealed class AnimationEventTrigger : Component
{
    public void AnimationEventEmmit(AnimationEventType eventType)
    {
        if (eventType == AnimationEventType.BeginShowReward) EventMgr.FireEvent(TEventType.BeginShowRewards);
        if (eventType == AnimationEventType.ShowNextReward) EventMgr.FireEvent(TEventType.ShowNextReward);
    }
}
