namespace GameEngine;

/// <summary>Runs its damage, tells those it hits, and ends.</summary>
public sealed class EventHit(int id, float time) : Event(id, time, EventType.EVE_HIT)
{
    Damage? mDamage;

    public Damage? getDamage() => mDamage;
    public void setDamage(Damage? damage) => mDamage = damage;

    public override void destroy()
    {
        mDamage = null;
        base.destroy();
    }

    protected override void executeImpl()
    {
        mDamage?.excute();
        foreach (var victim in victims().OfType<Character>().ToArray())
            if (victim is Player or Npc && !victim.isDestroy()) victim.beHit(getData(), this);
        close();
    }

    protected override void endImpl() => mDamage = null;

    IEnumerable<SceneObject?> victims()
    {
        if (IsMyself()) return [getObject()];
        return mTurnIndex == -1 ? getTargets() : getTargets().Skip(mTurnIndex).Take(1);
    }
}
