namespace GameEngine;

public enum ItemOrigin { IO_None, IO_Shop, IO_Reward, IO_Gift, IO_Ticket }

public enum EquipmentType { ET_None, ET_Weapon, ET_Armor, ET_Necklace, ET_Ring, ET_Pendant, ET_Doodad, ET_Mount, ET_Cloak }

public enum WeaponHand { WH_RIGHT, WH_BOTH, WH_LEFT }

public sealed class AdditiveProperty
{
    public int index;
    public uint id;
    public byte level;
    public float[]? extra;
}

/// <summary>An item that can be kept in a box or in a slot of another item, owned by a character, and used.</summary>
public partial class Item : SceneObject
{
    readonly List<AdditiveProperty> additiveList = [];
    Item?[] slots = [];
    ItemBox? parent;
    Item? slotRoot;
    Character? owner;
    BaseRepresent? dropRepresent, cloneRepresent;
    ItemOrigin origin;
    int index = -1, slotIndex = -1;
    uint exp;
    uint ce;
    bool locked;

    public Item(ulong id) : base(id)
    {
        mType = ItemFactory.FACTORY_TYPE_NAME;
        mIsAutoDestroy = false;
        mIsCastShadows = true;
    }

    public ItemAttribute? getAttribute() => mAttribute as ItemAttribute;

    /// <summary>Also applies the initial level, which creates its sub-items.</summary>
    public override void setAttribute(Attribute? attr)
    {
        mAttribute = attr;
        if (getAttribute() is not { } attribute) return;

        attribute.setItem(this);
        attribute.setLevel(attribute.getLevel(isInit: true), isInit: true);
        intSlot();
        protectedTimeMap.TryAdd(protectionKey(attribute), attribute.getProtectTime());
    }

    public Character? getOwner() => owner;
    public void setOwner(Character? owner) => this.owner = owner;
    public ItemOrigin getOrigin() => origin;
    public void setOrigin(ItemOrigin origin) => this.origin = origin;
    public uint getCE() => ce;
    public virtual void setCE(uint ce) => this.ce = ce;
    public uint getExp() => exp;
    public virtual void setExp(uint exp) => this.exp = exp;
    public bool isLocked() => locked;
    public void setLocked(bool locked) => this.locked = locked;

    /// <summary>Sets the object that represents the item on the ground, and a second one that is shown along with it.</summary>
    public void setDropRepresent(BaseRepresent? drop, BaseRepresent? clone = null)
    {
        dropRepresent = drop;
        cloneRepresent = clone;
    }

    public BaseRepresent? getDropRepresent() => dropRepresent;
    public BaseRepresent? getCloneRepresent() => cloneRepresent;

    /// <summary>Position in the box; -1 if the item isn't in one.</summary>
    public int getIndex() => index;
    public void setIndex(int index) => this.index = index;
    public ItemBox? getItemBox() => parent;

    /// <summary>For boxes only. Also frees the position in the previous box.</summary>
    public virtual void setItemBox(ItemBox? box)
    {
        if (box == parent) return;

        if (parent?.getItems() is { } places && places.ElementAtOrDefault(index) == this)
            places[index] = null;
        parent = box;
        index = -1;
    }

    public Item?[] getSlotList() => slots;
    public Item? getSlot(int index) => slots.ElementAtOrDefault(index);
    public Item? getSlotRoot() => slotRoot;
    public void setSlotRoot(Item? root) => slotRoot = root;
    public int getSlotIndex() => slotIndex;
    public void setSlotIndex(int index) => slotIndex = index;

    public void addToSlot(int index, Item item)
    {
        if (index < 0 || index >= slots.Length) return;

        removeFromSlot(index);
        slots[index] = item;
        item.owner = owner;
        item.slotRoot = this;
        item.slotIndex = index;
    }

    public void removeFromSlot(int index)
    {
        if (getSlot(index) is not { } item) return;

        slots[index] = null;
        item.owner = null;
        item.slotRoot = null;
        item.slotIndex = -1;
    }

    /// <summary>Adjusts the number of slots to the attributes. Sub-items in removed slots are marked for unloading.</summary>
    public void intSlot()
    {
        int count = getAttribute()?.getSlotMax() ?? 0;
        for (int i = count; i < slots.Length; i++) discardSlot(i);
        Array.Resize(ref slots, count);
    }

    public List<AdditiveProperty> getAdditivePropertyList() => additiveList;

    /// <summary>
    /// Sets the level of the property with that id. A new property is appended, or replaces the one at the index if that is given.
    /// </summary>
    public virtual void addAdditiveProperty(uint id, byte lv, int index = -1)
    {
        var entry = additiveList.Find(existing => existing.id == id);
        if (entry == null && index != -1) entry = additiveList[index];
        if (entry == null)
        {
            entry = new AdditiveProperty();
            additiveList.Add(entry);
        }

        entry.id = id;
        entry.level = lv;
    }

    public virtual bool removeAdditiveProperty(uint id) => additiveList.RemoveAll(entry => entry.id == id) > 0;
    public virtual void removeAdditiveProperty(int index) => additiveList.RemoveAt(index);

    public override void setNeedUnload(bool need)
    {
        base.setNeedUnload(need);
        foreach (var item in slots) item?.setNeedUnload(need);
    }

    public override void load()
    {
        if (mIsLoaded) return;

        base.load();
        dropRepresent?.load(sync: false, fade: 0);
        if (dropRepresent != null) cloneRepresent?.load(sync: false, fade: 0);
    }

    public override void unload()
    {
        if (!mIsLoaded) return;

        base.unload();
        dropRepresent?.unload(fade: 0);
        cloneRepresent?.unload(fade: 0);
    }

    public override void update(float timeElapsed)
    {
        base.update(timeElapsed);
        mAttribute?.update(timeElapsed);
        dropRepresent?.update(timeElapsed);
    }

    public override void destroy()
    {
        unload();
        dropRepresent?.destroy();
        cloneRepresent?.destroy();
        dropRepresent = null;
        cloneRepresent = null;

        owner?._notifyItemUse(this, val: false);
        parent?.removeItem(this);
        slotRoot?.removeFromSlot(slotIndex);
        foreach (var item in slots.OfType<Item>().ToArray()) Engine.world.destroyItem(item.getId());
        slots = [];
        parent = null;
        owner = null;
        base.destroy();
    }

    /// <summary>Neither destroyed nor marked for unloading.</summary>
    internal bool isLive() => !isDestroy() && !isNeedUnload();

    /// <summary>Fills the slots with the given sub-items. Existing ones of the right kind are kept, others are replaced.</summary>
    internal void fillSlots(List<ItemSlotInfo> requestedSlots)
    {
        intSlot();
        foreach (var (index, slot) in requestedSlots.Index())
        {
            if (getSlot(index)?.getAttribute()?.getDataId() == slot.dataId) continue;

            discardSlot(index);
            if (Engine.world.createItem(slot.dataId, null) is not { } item) continue;

            item.getAttribute()!.setLevel(slot.level, isInit: true);
            addToSlot(index, item);
        }
    }

    void discardSlot(int index)
    {
        getSlot(index)?.setNeedUnload(true);
        removeFromSlot(index);
    }
}

public sealed class ItemFactory() : Factory(FACTORY_TYPE_NAME, id => new Item(id))
{
    public const string FACTORY_TYPE_NAME = "Item";
}
