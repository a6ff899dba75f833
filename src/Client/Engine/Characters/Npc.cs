/*
 * Adds a held item and a countdown to Character. setAttribute starts the countdown, update runs it
 * down and only marks the NPC when it ends, and destroy lets go of the item.
 */
namespace GameEngine;

/// <summary>A character without a player. If it has a lifetime, it is marked for unloading when that is over.</summary>
public class Npc : Character
{
    Item? item;
    float timeLeft;

    public Npc(ulong id) : base(id) => mType = NpcFactory.FACTORY_TYPE_NAME;

    public Item? getItem() => item;
    public void setItem(Item? item) => this.item = item;

    public override void setAttribute(Attribute? attr)
    {
        // An attribute of another type, or null, leaves the running countdown as it is.
        base.setAttribute(attr);
        if (attr is NpcAttribute npc) timeLeft = npc.getLifeTime();
    }

    public override void lookAt(SceneObject? obj)
    {
        if (getAttribute()?.isStatic() != true) base.lookAt(obj);
    }

    public override void update(float timeElapsed)
    {
        base.update(timeElapsed);
        // A timeLeft of 0 stands for both unlimited and already over, so one countdown sets the
        // mark only once.
        if (mAttribute == null || timeLeft <= 0) return;

        // The limit at 0 makes the exact comparison below work: 0.1 left minus 0.25 elapsed gives
        // 0, not -0.15.
        timeLeft = Math.Max(0, timeLeft - timeElapsed);
        if (timeLeft == 0) setNeedUnload(true);
    }

    public override void destroy()
    {
        // An item in use has to be switched off while the reference to it still exists.
        if (item?.getAttribute()?.getState() == ItemState.IS_Using) item.use(false);
        item = null;
        base.destroy();
    }
}

public sealed class NpcFactory() : Factory(FACTORY_TYPE_NAME, id => new Npc(id))
{
    public const string FACTORY_TYPE_NAME = "Npc";
}
