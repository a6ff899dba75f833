namespace GameEngine;

/// <summary>A box with a fixed capacity. Searches and counts ignore items that are destroyed or marked for unloading.</summary>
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

    /// <summary>Whether removing an item closes the gap that it leaves.</summary>
    public bool isAutoTrim() => autoTrim;
    public void setAutoTrim(bool trim) => autoTrim = trim;

    /// <summary>The bag, unless another was set.</summary>
    public ItemBox? getLinkBox() => linkBox ??= parent.getItemBox((uint)ItemBoxType.IB_Bag);
    public void setLinkBox(ItemBox? box) => linkBox = box;

    /// <summary>Number of positions that can be used.</summary>
    public ushort getCount() => count;

    /// <summary>Items beyond the new count leave the box.</summary>
    public void setCount(ushort count)
    {
        this.count = Math.Min(count, (ushort)items.Length);
        foreach (var item in items[this.count..]) release(item);
    }

    /// <summary>
    /// Adds the item at the index, or at the first free position if that is -1. If requested, first fills up an existing stack of the same
    /// kind.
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
        if (!isInit && tryAutoUse(item)) return true;

        var unfilled = isCheckStack ? getItemByDataId(attribute.getDataId(), isIgnoreStack: false) : null;
        int room = unfilled == null ? 0 : freeStackSpace(unfilled);
        var stack = unfilled?.getAttribute();
        if (attribute.getStack() <= room)
        {
            merge(item, stack!);
            return true;
        }

        int place = slotFor(item, index);
        if (place < 0) return false;

        stack?.setStack(stack.getStackMax());
        attribute.setStack(attribute.getStack() - room);
        insert(item, place);
        return true;
    }

    /// <summary>
    /// Removes that many units, or the whole item if there are no more or the count is 0. The item is neither destroyed nor marked for
    /// unloading. Returns false if the index is out of range.
    /// </summary>
    public bool removeItem(int index, int count = 0)
    {
        if (index < 0 || index >= this.count) return false;

        var item = items[index];
        if (count > 0 && item?.getAttribute() is { } attribute && count < attribute.getStack())
            attribute.setStack(attribute.getStack() - count);
        else
            release(item);

        if (autoTrim) placeInOrder([.. items[index..this.count].OfType<Item>()], index);
        return true;
    }

    public bool removeItem(Item? item)
    {
        bool isHere = item != null && !item.isDestroy() && item.getItemBox() == this;
        return isHere && removeItem(item!.getIndex());
    }

    /// <summary>Also marks the items for unloading.</summary>
    public void removeAllItem(bool isNet = false)
    {
        foreach (var item in liveItems().ToArray())
        {
            item.setNeedUnload(true);
            release(item);
        }
    }

    /// <summary>Also returns items that are marked for unloading.</summary>
    public Item? getItemByPos(int index) => index >= 0 && index < count ? items[index] : null;

    /// <summary>A slot other than -1 searches the sub-items in that slot instead of the items themselves.</summary>
    public Item? getItemById(ulong id, int slot = -1)
    {
        var searched = slot == -1 ? liveItems() : liveItems().Select(item => item.getSlot(slot));
        return searched.FirstOrDefault(item => item?.getId() == id);
    }

    /// <summary>Returns the first item of that kind. Full stacks are skipped if <paramref name="isIgnoreStack"/> is false.</summary>
    public Item? getItemByDataId(uint dataId, bool isIgnoreStack = true) =>
        itemsOf(dataId).FirstOrDefault(item => isIgnoreStack || freeStackSpace(item) > 0);

    /// <summary>Returns the number of units, and appends their items to the list.</summary>
    public ushort getItemListByDataId(uint dataId, List<Item>? list = null)
    {
        list?.AddRange(itemsOf(dataId));
        return (ushort)itemsOf(dataId).Sum(item => item.getAttribute()!.getStack());
    }

    /// <summary>
    /// Whether all positions are taken and, if a number of units is given, no single stack has room for them. Removes dead items first.
    /// </summary>
    public bool isFull(uint dataId = 0, int count = 0)
    {
        dropDeadItems();
        if (liveItems().Count() < this.count) return false;

        bool namesUnits = dataId != 0 && count != 0;
        return !namesUnits || !itemsOf(dataId).Any(item => freeStackSpace(item) >= count);
    }

    /// <summary>
    /// Returns the items in the box's sort order. If <paramref name="isApply"/> is true, also moves them to the first positions.
    /// </summary>
    public List<Item> arrange(bool isApply)
    {
        dropDeadItems();
        List<Item> sorted = [.. liveItems().OrderBy(item => sortKey(item.getAttribute()!))];
        if (isApply) placeInOrder(sorted, 0);
        return sorted;
    }

    public override void destroy()
    {
        removeAllItem();
        itemTypeList.Clear();
        base.destroy();
    }

    static (long, int, byte, byte, long, ushort) sortKey(ItemAttribute item) =>
        (-(long)item.getSortOrder(), item.getLevel(), item.getQuality(), item.getStar(), -item.getDataId(), item.getStack());

    IEnumerable<Item> liveItems() => items.Take(count).OfType<Item>().Where(item => item.isLive());

    IEnumerable<Item> itemsOf(uint dataId) => liveItems().Where(item => item.getAttribute()!.getDataId() == dataId);

    bool exceedsLimit(ItemAttribute added)
    {
        int limit = added.getRepeatMax();
        return limit > 0 && added.getStack() + getItemListByDataId(added.getDataId()) > limit;
    }

    /// <summary>On the server, uses an item that is meant to be used on receipt. Returns true if this has used up the whole item.</summary>
    static bool tryAutoUse(Item item)
    {
        bool usesAtOnce = Engine.getSingletonPtr().isServer() && item.getAttribute()!.isAutoUse();
        if (!usesAtOnce) return false;

        item.use(true);
        return item.isNeedUnload();
    }

    /// <summary>
    /// Returns the requested position, or the first free one for -1. If there is none, logs an error and returns a negative number.
    /// </summary>
    int slotFor(Item item, int index)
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

    static int freeStackSpace(Item item) => item.getAttribute()!.getStackMax() - item.getAttribute()!.getStack();

    static void merge(Item item, ItemAttribute stack)
    {
        var owner = item.getOwner();
        stack.setStack(stack.getStack() + item.getAttribute()!.getStack());
        item.getItemBox()?.removeItem(item);
        item.setNeedUnload(true);
        owner?.onMessage(MessageManager.MSG_ItemAdd, item);
    }

    void insert(Item item, int place)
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

    void placeInOrder(List<Item> items, int from)
    {
        Array.Clear(this.items, from, count - from);
        foreach (var item in items) put(item, from++);
    }

    void dropDeadItems()
    {
        foreach (var item in items[..count])
            if (item?.isLive() == false) item.setItemBox(null);
    }

    /// <summary>Removes an item from its box. <see cref="Item.setItemBox"/> also frees its position there.</summary>
    static void release(Item? item)
    {
        item?.setOwner(null);
        item?.setItemBox(null);
    }

    static string nameOf(Item item) => $"Item with dataId {item.getAttribute()!.getDataId()}[{item.getId()}]";

    static void refuse(string reason) => Exception.GE_EXCEPT(ExceptionCodes.ERR_INVALIDPARAMS, reason, "ItemBox::addItem");
}
