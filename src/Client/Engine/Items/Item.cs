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

/// <summary>A thing that can lie in a box or in another item's slot, belong to a character, and be used.</summary>
public partial class Item : SceneObject
{
    readonly List<AdditiveProperty> mAdditiveList = [];
    Item?[] mSlots = [];
    ItemBox? mParent;
    Item? mSlotRoot;
    Character? mOwner;
    BaseRepresent? mDropRepresent, mCloneRepresent;
    ItemOrigin mOrigin;
    int mIndex = -1, mSlotIndex = -1;
    uint mExp, mCE;
    bool mIsLocked;

    public Item(ulong id) : base(id)
    {
        mType = ItemFactory.FACTORY_TYPE_NAME;
        mIsAutoDestroy = false;
        mIsCastShadows = true;
    }

    public ItemAttribute? getAttribute() => mAttribute as ItemAttribute;

    /// <summary>Applies the initial level, which also makes the level's sub-items.</summary>
    public override void setAttribute(Attribute? attr)
    {
        mAttribute = attr;
        if (getAttribute() is not { } attribute) return;

        attribute.setItem(this);
        attribute.setLevel(attribute.getLevel(isInit: true), isInit: true);
        intSlot();
        mProtectedTimeMap.TryAdd(protectionKey(attribute), attribute.getProtectTime());
    }

    public Character? getOwner() => mOwner;
    public void setOwner(Character? owner) => mOwner = owner;
    public ItemOrigin getOrigin() => mOrigin;
    public void setOrigin(ItemOrigin origin) => mOrigin = origin;
    public uint getCE() => mCE;
    public virtual void setCE(uint ce) => mCE = ce;
    public uint getExp() => mExp;
    public virtual void setExp(uint exp) => mExp = exp;
    public bool isLocked() => mIsLocked;
    public void setLocked(bool locked) => mIsLocked = locked;

    /// <summary>How the item looks on the ground, and a second figure shown with that.</summary>
    public void setDropRepresent(BaseRepresent? drop, BaseRepresent? clone = null) => (mDropRepresent, mCloneRepresent) = (drop, clone);
    public BaseRepresent? getDropRepresent() => mDropRepresent;
    public BaseRepresent? getCloneRepresent() => mCloneRepresent;

    /// <summary>The place in its box; -1 in none.</summary>
    public int getIndex() => mIndex;
    public void setIndex(int index) => mIndex = index;
    public ItemBox? getItemBox() => mParent;

    /// <summary>For boxes only: frees the place in the former box.</summary>
    public virtual void setItemBox(ItemBox? box)
    {
        if (box == mParent) return;

        if (mParent?.getItems() is { } places && places.ElementAtOrDefault(mIndex) == this) places[mIndex] = null;
        (mParent, mIndex) = (box, -1);
    }

    public Item?[] getSlotList() => mSlots;
    public Item? getSlot(int index) => mSlots.ElementAtOrDefault(index);
    public Item? getSlotRoot() => mSlotRoot;
    public void setSlotRoot(Item? root) => mSlotRoot = root;
    public int getSlotIndex() => mSlotIndex;
    public void setSlotIndex(int index) => mSlotIndex = index;

    public void addToSlot(int index, Item item)
    {
        if (index < 0 || index >= mSlots.Length) return;

        removeFromSlot(index);
        mSlots[index] = item;
        (item.mOwner, item.mSlotRoot, item.mSlotIndex) = (mOwner, this, index);
    }

    public void removeFromSlot(int index)
    {
        if (getSlot(index) is not { } item) return;

        mSlots[index] = null;
        (item.mOwner, item.mSlotRoot, item.mSlotIndex) = (null, null, -1);
    }

    /// <summary>Makes as many slots as the attribute says; sub-items that lose theirs are marked for unloading.</summary>
    public void intSlot()
    {
        int count = getAttribute()?.getSlotMax() ?? 0;
        for (int i = count; i < mSlots.Length; i++) discardSlot(i);
        Array.Resize(ref mSlots, count);
    }

    public List<AdditiveProperty> getAdditivePropertyList() => mAdditiveList;

    /// <summary>A known id only changes its level. A new one is appended, or takes over the entry at the index.</summary>
    public virtual void addAdditiveProperty(uint id, byte lv, int index = -1)
    {
        var entry = mAdditiveList.Find(known => known.id == id) ?? (index == -1 ? null : mAdditiveList[index]);
        if (entry == null) mAdditiveList.Add(entry = new AdditiveProperty());
        (entry.id, entry.level) = (id, lv);
    }

    public virtual bool removeAdditiveProperty(uint id) => mAdditiveList.RemoveAll(entry => entry.id == id) > 0;
    public virtual void removeAdditiveProperty(int index) => mAdditiveList.RemoveAt(index);

    public override void setNeedUnload(bool need)
    {
        base.setNeedUnload(need);
        foreach (var item in mSlots) item?.setNeedUnload(need);
    }

    public override void load()
    {
        if (mIsLoaded) return;

        base.load();
        mDropRepresent?.load(sync: false, fade: 0);
        if (mDropRepresent != null) mCloneRepresent?.load(sync: false, fade: 0);
    }

    public override void unload()
    {
        if (!mIsLoaded) return;

        base.unload();
        mDropRepresent?.unload(fade: 0);
        mCloneRepresent?.unload(fade: 0);
    }

    public override void update(float timeElapsed)
    {
        base.update(timeElapsed);
        mAttribute?.update(timeElapsed);
        mDropRepresent?.update(timeElapsed);
    }

    public override void destroy()
    {
        unload();
        mDropRepresent?.destroy();
        mCloneRepresent?.destroy();
        mDropRepresent = mCloneRepresent = null;

        mOwner?._notifyItemUse(this, false);
        mParent?.removeItem(this);
        mSlotRoot?.removeFromSlot(mSlotIndex);
        foreach (var item in mSlots.OfType<Item>().ToArray()) Engine.world.destroyItem(item.getId());
        (mSlots, mParent, mOwner) = ([], null, null);
        base.destroy();
    }

    /// <summary>Neither destroyed nor marked for unloading.</summary>
    internal bool isLive() => !isDestroy() && !isNeedUnload();

    /// <summary>Sub-items of the right kind stay; the others are replaced.</summary>
    internal void fillSlots(List<ItemSlotInfo> wanted)
    {
        intSlot();
        foreach (var (index, slot) in wanted.Index())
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
