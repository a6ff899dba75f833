namespace Skeln.Act;

/// <summary>One step of a running <see cref="ActSet"/>. It reads its properties when it is created.</summary>
public abstract class Act(ActSet set, PropertiesParameter para)
{
    public bool StopWhenCancel { get; } = para.CurrentRefActData.StopWhenCancel;

    protected ActSet BindActionSet => set;

    /// <summary>Returns false if the act is already over, such as one that has nothing to show.</summary>
    public abstract bool Start();

    /// <summary>True when the act is over.</summary>
    public abstract bool Update(float deltaTime);

    /// <summary>Also called if <see cref="Start"/> has returned false.</summary>
    public virtual void End() { }

    /// <summary>Returns the actor with that name; null if there is none or its model hasn't been loaded.</summary>
    internal static Actor? FindActor(string name) => ActorMgr.GetActor(name) is { } actor && actor.Model != null ? actor : null;
}

/// <summary>Plays a sound. Its set doesn't wait for the end.</summary>
public sealed class ActSound(ActSet set, PropertiesParameter para) : Act(set, para)
{
    readonly string soundCfgId = para.GetProperty("soundCfgId", "");
    readonly bool is3D = para.GetProperty("is3D", true);
    readonly float volume = para.GetProperty("volume", 1f);

    public override bool Start()
    {
        ActMgr.ActSoundPlay?.Invoke(soundCfgId, is3D, volume);
        return false;
    }

    public override bool Update(float deltaTime) => true;
}

/// <summary>Plays a state of an actor's animator, and ends together with it.</summary>
public sealed class ActAnimation(ActSet set, PropertiesParameter para) : Act(set, para)
{
    const float Fade = .05f;

    readonly bool isEnabled = para.GetProperty("enable", true);
    readonly Actor? actor = FindActor(para.GetProperty("target_actor", ""));
    readonly string state = para.GetProperty("name", "");
    readonly bool isLoop = para.GetProperty("is_loop", false);
    readonly bool isRandomStart = para.GetProperty("is_random_start", para.GetProperty("is_loop", false));

    /// <summary>Where to restart a state that is already playing, from 0 to 1. Negative to let it continue, as loops always do.</summary>
    readonly float restart = para.GetProperty("reset_time_position", 0f);

    readonly SpeedControlType speedType = para.GetProperty("speed_factor", "") switch
    {
        "" => set.TimeType,
        nameof(SpeedControlType.SCT_SHOW_TIME) => SpeedControlType.SCT_SHOW_TIME,
        _ => SpeedControlType.SCT_CONSTANT,
    };

    public override bool Start()
    {
        if (!isEnabled || actor == null) return false;

        actor.SetActive(true);
        if (state == "") return false;

        if (!actor.IsPlayingAnimation(state))
            actor.SetAnimation(state, speedType, isRandomStart ? Random.Shared.NextSingle() : 0, Fade);
        else if (!isLoop && restart >= 0)
            actor.SetAnimation(state, speedType, restart, Fade);
        return true;
    }

    public override bool Update(float deltaTime) =>
        !actor!.IsPlayingAnimation(state) || (!isLoop && actor.GetCurrentNormalizedTime() >= 1);
}
