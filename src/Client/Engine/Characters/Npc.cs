namespace GameEngine;

/// <summary>A character of the level. With a life time it asks to be unloaded when that is over.</summary>
public class Npc : Character
{
    Item? mItem;
    float mRestTime;

    public Npc(ulong id) : base(id) => mType = NpcFactory.FACTORY_TYPE_NAME;

    public Item? getItem() => mItem;
    public void setItem(Item? item) => mItem = item;

    public override void setAttribute(Attribute? attr)
    {
        base.setAttribute(attr);
        if (attr is NpcAttribute npc) mRestTime = npc.getLifeTime();
    }

    public override void lookAt(SceneObject? obj)
    {
        if (getAttribute()?.isStatic() != true) base.lookAt(obj);
    }

    public override void update(float timeElapsed)
    {
        base.update(timeElapsed);
        if (mAttribute == null || mRestTime <= 0) return;

        mRestTime = Math.Max(0, mRestTime - timeElapsed);
        if (mRestTime == 0) setNeedUnload(true);
    }

    public override void destroy()
    {
        if (mItem?.getAttribute()?.getState() == ItemState.IS_Using) mItem.use(false);
        mItem = null;
        base.destroy();
    }
}

public sealed class NpcFactory() : Factory(FACTORY_TYPE_NAME, id => new Npc(id))
{
    public const string FACTORY_TYPE_NAME = "Npc";
}
