namespace GameEngine;

/// <summary>A fixed number of places for items. Searches and counts pass over items that are destroyed or marked for unloading.</summary>
public sealed class ItemBox(Inventory parent, uint type, ushort capacity) : AllocatedObject
{
    readonly Item?[] items = new Item?[capacity];
    readonly List<byte> itemTypeList = [];
    ushort count = capacity;
    ItemBox? linkBox;
    bool locked;
    bool autoTrim;

    public Inventory getParent() => parent;
    public uint getType() => type;
    public Item?[] getItems() => items;
    public bool isLocked() => locked;
    public void setLocked(bool locked) => this.locked = locked;
    public List<byte> getItemTypeList() => itemTypeList;
    public void bindItemType(byte type) => itemTypeList.Add(type);

    /// <summary>Whether the gap that a removed item leaves is closed.</summary>
    public bool isAutoTrim() => autoTrim;
    public void setAutoTrim(bool trim) => autoTrim = trim;

    /// <summary>The bag, unless another was set.</summary>
    public ItemBox? getLinkBox() => linkBox ??= parent.getItemBox((uint)ItemBoxType.IB_Bag);
    public void setLinkBox(ItemBox? box) => linkBox = box;

    /// <summary>How many places can be used.</summary>
    public ushort getCount() => count;

    /// <summary>Items beyond the new count leave the box.</summary>
    public void setCount(ushort count)
    {
        this.count = Math.Min(count, (ushort)items.Length);
        foreach (var item in items[this.count..]) release(item);
    }

    /// <summary>
    /// An index of -1 takes the first free place. What fits onto an unfilled stack of its kind goes there first, if asked.
    /// </summary>
    public bool addItem(Item item, int index = -1, bool isCheckStack = true, bool isNet = true, bool isInit = false)
    {
        var attribute = item.getAttribute()!;
        if (attribute.getStack() == 0)
        {
            refuse($"{nameOf(item)} stack count is 0!");
            return false;
        }

        if (exceedsLimit(attribute)) return false;
        if (!isInit && tryUseUp(item)) return true;

        var unfilled = isCheckStack ? getItemByDataId(attribute.getDataId(), isIgnoreStack: false) : null;
        int room = unfilled == null ? 0 : roomOn(unfilled);
        var stack = unfilled?.getAttribute();
        if (attribute.getStack() <= room)
        {
            merge(item, stack!);
            return true;
        }

        int place = placeFor(item, index);
        if (place < 0) return false;

        stack?.setStack(stack.getStackMax());
        attribute.setStack(attribute.getStack() - room);
        takeIn(item, place);
        return true;
    }

    /// <summary>Takes that many units, or with 0 the whole item, which is neither destroyed nor marked.</summary>
    public bool removeItem(int index, int count = 0)
    {
        if (index < 0 || index >= this.count) return false;

        var item = items[index];
        if (count > 0 && item?.getAttribute() is { } attribute && count < attribute.getStack())
            attribute.setStack(attribute.getStack() - count);
        else
            release(item);

        if (autoTrim) lineUp([.. items[index..this.count].OfType<Item>()], index);
        return true;
    }

    public bool removeItem(Item? item)
    {
        bool isHere = item != null && !item.isDestroy() && item.getItemBox() == this;
        return isHere && removeItem(item!.getIndex());
    }

    /// <summary>The items are marked for unloading.</summary>
    public void removeAllItem(bool isNet = false)
    {
        foreach (var item in liveItems().ToArray())
        {
            item.setNeedUnload(true);
            release(item);
        }
    }

    /// <summary>Whatever lies there, live or not.</summary>
    public Item? getItemByPos(int index) => index >= 0 && index < count ? items[index] : null;

    /// <summary>A slot other than -1 searches the sub-items in that slot instead of the items themselves.</summary>
    public Item? getItemById(ulong id, int slot = -1)
    {
        var searched = slot == -1 ? liveItems() : liveItems().Select(item => item.getSlot(slot));
        return searched.FirstOrDefault(item => item?.getId() == id);
    }

    /// <summary>Full stacks count only when their size is to be ignored.</summary>
    public Item? getItemByDataId(uint dataId, bool isIgnoreStack = true) =>
        itemsOf(dataId).FirstOrDefault(item => isIgnoreStack || roomOn(item) > 0);

    /// <summary>Returns the number of units, and appends their items to the list.</summary>
    public ushort getItemListByDataId(uint dataId, List<Item>? list = null)
    {
        list?.AddRange(itemsOf(dataId));
        return (ushort)itemsOf(dataId).Sum(item => item.getAttribute()!.getStack());
    }

    /// <summary>Whether no place is free and, if units are named, no stack can take them. Dead items leave the box first.</summary>
    public bool isFull(uint dataId = 0, int count = 0)
    {
        dropDeadItems();
        if (liveItems().Count() < this.count) return false;

        bool namesUnits = dataId != 0 && count != 0;
        return !namesUnits || !itemsOf(dataId).Any(item => roomOn(item) >= count);
    }

    /// <summary>The items in box order; applied, they take the first places.</summary>
    public List<Item> arrange(bool isApply)
    {
        dropDeadItems();
        List<Item> sorted = [.. liveItems().OrderBy(item => boxOrder(item.getAttribute()!))];
        if (isApply) lineUp(sorted, 0);
        return sorted;
    }

    public override void destroy()
    {
        removeAllItem();
        itemTypeList.Clear();
        base.destroy();
    }

    static (long, int, byte, byte, long, ushort) boxOrder(ItemAttribute item) =>
        (-(long)item.getSortOrder(), item.getLevel(), item.getQuality(), item.getStar(), -item.getDataId(), item.getStack());

    IEnumerable<Item> liveItems() => items.Take(count).OfType<Item>().Where(item => item.isLive());

    IEnumerable<Item> itemsOf(uint dataId) => liveItems().Where(item => item.getAttribute()!.getDataId() == dataId);

    bool exceedsLimit(ItemAttribute added)
    {
        int limit = added.getRepeatMax();
        return limit > 0 && added.getStack() + getItemListByDataId(added.getDataId()) > limit;
    }

    /// <summary>Uses what is to be used as soon as the player gets it. True if nothing is left to put away.</summary>
    static bool tryUseUp(Item item)
    {
        bool usesAtOnce = Engine.getSingletonPtr().isServer() && item.getAttribute()!.isAutoUse();
        if (!usesAtOnce) return false;

        item.use(true);
        return item.isNeedUnload();
    }

    /// <summary>The place asked for, or with -1 the first that is free; below 0, and logged, when there is none.</summary>
    int placeFor(Item item, int index)
    {
        if (index == -1)
        {
            int free = Array.IndexOf(items, null, 0, count);
            if (free < 0) refuse($"ItemBox with type {type} is full!");
            return free;
        }

        if (index >= 0 && index < count) return index;

        refuse($"{nameOf(item)} index {index} is error!");
        return -1;
    }

    static int roomOn(Item item) => item.getAttribute()!.getStackMax() - item.getAttribute()!.getStack();

    static void merge(Item item, ItemAttribute stack)
    {
        var owner = item.getOwner();
        stack.setStack(stack.getStack() + item.getAttribute()!.getStack());
        item.getItemBox()?.removeItem(item);
        item.setNeedUnload(true);
        owner?.onMessage(MessageManager.MSG_ItemAdd, item);
    }

    void takeIn(Item item, int place)
    {
        item.setItemBox(this);
        put(item, place);
        item.setOwner(parent.getOwner());
        item.getOwner()?.onMessage(MessageManager.MSG_ItemAdd, item);
    }

    void put(Item item, int place)
    {
        items[place] = item;
        item.setIndex(place);
    }

    void lineUp(List<Item> items, int from)
    {
        Array.Clear(this.items, from, count - from);
        foreach (var item in items) put(item, from++);
    }

    void dropDeadItems()
    {
        foreach (var item in items[..count])
            if (item?.isLive() == false) item.setItemBox(null);
    }

    /// <summary>An item that loses its box empties its place there itself.</summary>
    static void release(Item? item)
    {
        item?.setOwner(null);
        item?.setItemBox(null);
    }

    static string nameOf(Item item) => $"Item with dataId {item.getAttribute()!.getDataId()}[{item.getId()}]";

    static void refuse(string reason) => Exception.GE_EXCEPT(ExceptionCodes.ERR_INVALIDPARAMS, reason, "ItemBox::addItem");
}
