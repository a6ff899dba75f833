namespace GameEngine;

/// <summary>A creature: properties, an inventory, and triggers that watch its properties.</summary>
public class Character : Actor
{
    public delegate void OnBeHitFunc(object? data, EventHit eve);

    readonly Inventory mInventory;
    readonly List<Item> mUsingItems = [];
    readonly List<TriggerCharacter> mTriggers = [];
    TriggerListener? mTriggerListener;
    OnBeHitFunc? mOnBeHitFunc;
    CharacterGroup? mLinkGroup;
    bool mIsVisitor, mIsInSafeArea;

    public Character(ulong id) : base(id) => mInventory = new Inventory(this);

    public CharacterAttribute? getAttribute() => mAttribute as CharacterAttribute;

    /// <summary>Links the set back to this character, so that its changes are heard.</summary>
    public override void setAttribute(Attribute? attr)
    {
        mAttribute = attr;
        getAttribute()?.setCharacter(this);
    }

    public Inventory getInventory() => mInventory;
    public TriggerListener? getTriggerListener() => mTriggerListener;
    public void setTriggerListener(TriggerListener? listener) => mTriggerListener = listener;
    public void setBeHitFunc(OnBeHitFunc? func) => mOnBeHitFunc = func;
    public bool isVisitor() => mIsVisitor;
    public void setVisitor(bool visitor) => mIsVisitor = visitor;
    public bool isInSafeArea() => mIsInSafeArea;
    public virtual void setInSafeArea(bool inside) => mIsInSafeArea = inside;

    /// <summary>The characters that share this one's loss of hit points.</summary>
    public CharacterGroup? getLinkGroup() => mLinkGroup;
    public void setLinkGroup(CharacterGroup? group) => mLinkGroup = group;

    /// <summary>The trigger is touched whenever its property changes.</summary>
    public void addTrigger(TriggerCharacter trigger) => mTriggers.Add(trigger);
    public void removeTrigger(TriggerCharacter trigger) => mTriggers.Remove(trigger);

    // What death means is up to the game's own characters.
    public virtual bool isDie() => false;
    public virtual bool die(float delay) => true;
    public virtual void clear() { }

    public virtual void beHit(object? data, EventHit eve) => mOnBeHitFunc?.Invoke(data, eve);

    public void _notifyItemUse(Item item, bool val)
    {
        if (!val)
            mUsingItems.Remove(item);
        else if (!mUsingItems.Contains(item))
            mUsingItems.Add(item);
    }

    /// <param name="c">The character whose property changed.</param>
    public virtual void _notifyPropertyChange(int proId, object? val, Character? c)
    {
        for (int i = 0; i < mTriggers.Count; i++)
        {
            var trigger = mTriggers[i];
            if (trigger.getPropertyId() != proId || !trigger.isAllowOther() && trigger.getObject() != c) continue;

            trigger.setCharacter(c);
            if (trigger.getRelation() == CharacterRelation.CR_Null || trigger.getRelation() == getRelation(c)) trigger.touch();
        }
    }

    public override void onMessage(int id, object? data)
    {
        if (id == MessageManager.MSG_CharacterProperty && data is PropertyBase property && property.getParent()?.getAttribute() is CharacterAttribute set)
            _notifyPropertyChange(property.getId(), data, set.getCharacter());

        for (int i = mMessageFuncs.Count - 1; i >= 0; i = Math.Min(i, mMessageFuncs.Count) - 1) mMessageFuncs[i](this, id, data);
    }

    public override void update(float timeElapsed)
    {
        base.update(timeElapsed);
        mAttribute?.update(timeElapsed);
    }

    public override void destroy()
    {
        mTriggers.Clear();
        mInventory.destroy();
        mTriggerListener?.destroy();
        mTriggerListener = null;
        base.destroy();
    }
}
