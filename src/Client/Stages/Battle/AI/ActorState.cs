using Dizi.Game.Comp;
using Dizi.Game.Sprite;
using HFSM;

namespace Dizi.Game.State.StateImpl;

/// <summary>A state of a unit's AI, with the steps that several of them take.</summary>
public abstract class ActorState(int id) : StateBase<int, TActor>(id)
{
    double enteredAt;

    protected SpriteData Data => Agent.Data;
    protected SpriteMoveComp Move => Agent.MoveComp;
    protected SpriteAnimComp Anim => Agent.AnimComp;
    protected SpriteFightComp Fight => Agent.FightComp;

    /// <summary>Seconds since the state was entered.</summary>
    protected float Elapsed => (float)(Clock.ExactTime - enteredAt);

    public sealed override void OnEnter()
    {
        enteredAt = Clock.ExactTime;
        Enter();
    }

    protected abstract void Enter();

    protected bool HasElapsed(float seconds) => Clock.HasReached(enteredAt + seconds);
    protected void TargetNearest() => Fight.target = SpriteManager.I.FindOtherCampNearSprite(Agent);

    protected void FaceTarget()
    {
        if (Fight.target is { IsGone: false } target) Anim.Face(target.MoveComp.WorldPos);
    }
}
