namespace G4;

public enum AnimationEventType { BeginShowReward, ShowNextReward, FTEHordeChooseBGSwitchEnd }

/// <summary>Lets an event of a clip fire one of the client's.</summary>
public sealed class AnimationEventTrigger : Component
{
    public void AnimationEventEmmit(AnimationEventType eventType)
    {
        if (eventType == AnimationEventType.BeginShowReward) EventMgr.FireEvent(TEventType.BeginShowRewards);
        if (eventType == AnimationEventType.ShowNextReward) EventMgr.FireEvent(TEventType.ShowNextReward);
    }
}
