namespace GameEngine;

/// <summary>A creature: properties, an inventory, and triggers that watch its properties.</summary>
public class Character : Actor
{
    public delegate void OnBeHitFunc(object? data, EventHit eve);

    readonly Inventory inventory;
    readonly List<Item> usingItems = [];
    readonly List<TriggerCharacter> triggers = [];
    TriggerListener? triggerListener;
    OnBeHitFunc? onBeHitFunc;
    CharacterGroup? linkGroup;
    bool visitor;
    bool inSafeArea;

    public Character(ulong id) : base(id) => inventory = new Inventory(this);

    public CharacterAttribute? getAttribute() => mAttribute as CharacterAttribute;

    /// <summary>Also links the attributes to this character, so that it is notified of their changes.</summary>
    public override void setAttribute(Attribute? attr)
    {
        mAttribute = attr;
        getAttribute()?.setCharacter(this);
    }

    public Inventory getInventory() => inventory;
    public TriggerListener? getTriggerListener() => triggerListener;
    public void setTriggerListener(TriggerListener? listener) => triggerListener = listener;
    public void setBeHitFunc(OnBeHitFunc? func) => onBeHitFunc = func;
    public bool isVisitor() => visitor;
    public void setVisitor(bool visitor) => this.visitor = visitor;
    public bool isInSafeArea() => inSafeArea;
    public virtual void setInSafeArea(bool inside) => inSafeArea = inside;

    /// <summary>The characters that this one shares its losses of hit points with.</summary>
    public CharacterGroup? getLinkGroup() => linkGroup;
    public void setLinkGroup(CharacterGroup? group) => linkGroup = group;

    public void addTrigger(TriggerCharacter trigger) => triggers.Add(trigger);
    public void removeTrigger(TriggerCharacter trigger) => triggers.Remove(trigger);

    // For a game's own characters to override.
    public virtual bool isDie() => false;
    public virtual bool die(float delay) => true;
    public virtual void clear() { }

    public virtual void beHit(object? data, EventHit eve) => onBeHitFunc?.Invoke(data, eve);

    public void _notifyItemUse(Item item, bool val)
    {
        if (!val)
            usingItems.Remove(item);
        else if (!usingItems.Contains(item))
            usingItems.Add(item);
    }

    /// <param name="c">The character whose property changed.</param>
    public virtual void _notifyPropertyChange(int proId, object? val, Character? c)
    {
        for (int i = 0; i < triggers.Count; i++)
        {
            var trigger = triggers[i];
            if (trigger.getPropertyId() != proId) continue;
            if (!trigger.isAllowOther() && trigger.getObject() != c) continue;

            trigger.setCharacter(c);
            var relation = trigger.getRelation();
            if (relation == CharacterRelation.CR_Null || relation == getRelation(c)) trigger.touch();
        }
    }

    public override void onMessage(int id, object? data)
    {
        if (id == MessageManager.MSG_CharacterProperty && data is PropertyBase property) onPropertyMessage(property);

        // A listener may remove others.
        for (int i = mMessageFuncs.Count - 1; i >= 0; i = Math.Min(i, mMessageFuncs.Count) - 1)
            mMessageFuncs[i](this, id, data);
    }

    public override void update(float timeElapsed)
    {
        base.update(timeElapsed);
        mAttribute?.update(timeElapsed);
    }

    public override void destroy()
    {
        triggers.Clear();
        inventory.destroy();
        triggerListener?.destroy();
        triggerListener = null;
        base.destroy();
    }

    void onPropertyMessage(PropertyBase property)
    {
        if (property.getParent()?.getAttribute() is CharacterAttribute set)
            _notifyPropertyChange(property.getId(), property, set.getCharacter());
    }
}
