/*
 * Runs a hit in a fixed order: the stored damage first, then beHit on the chosen victims, then
 * close. Without damage, the victims are still notified.
 */
namespace GameEngine;

/// <summary>Executes its damage, notifies the characters that it hits, and ends.</summary>
public sealed class EventHit(int id, float delay) : Event(id, delay, EventType.EVE_HIT)
{
    Damage? damage;

    public Damage? getDamage() => damage;
    public void setDamage(Damage? damage) => this.damage = damage;

    public override void destroy()
    {
        damage = null;
        base.destroy();
    }

    protected override void executeImpl()
    {
        damage?.excute();
        // The array fixes the victims up front, so beHit can change the target list without
        // breaking this loop.
        foreach (var victim in victims().OfType<Character>().ToArray())
            if (victim is Player or Npc && !victim.isDestroy()) victim.beHit(getData(), this);
        close();
    }

    protected override void endImpl() => damage = null;

    IEnumerable<SceneObject?> victims()
    {
        // An index of -1 takes all targets; 2 takes only the third, and one past the end hits
        // nobody.
        if (IsMyself()) return [getObject()];
        return mTurnIndex == -1 ? getTargets() : getTargets().Skip(mTurnIndex).Take(1);
    }
}
