namespace GameEngine;

/// <summary>The standard boxes. Higher numbers are for a game's own boxes.</summary>
public enum ItemBoxType { IB_Bag, IB_Equip, IB_Fashion, IB_Currency, IB_Warehouse, IB_Count }

/// <summary>A character's item boxes, by number.</summary>
public sealed class Inventory(Character? owner) : AllocatedObject
{
    readonly OrderedDictionary<uint, ItemBox> itemBoxes = [];

    public Character? getOwner() => owner;
    public bool hasItemBox(uint type) => itemBoxes.ContainsKey(type);

    /// <summary>Returns the new box. If the number is already used, logs an error and returns the existing box.</summary>
    public ItemBox createItemBox(uint type, ushort capacity)
    {
        if (!itemBoxes.TryAdd(type, new ItemBox(this, type, capacity)))
            LogManager.writeError("A box of the same type already exists.", "Inventory::createItemBox");
        return itemBoxes[type];
    }

    public ItemBox? getItemBox(uint type)
    {
        if (!hasItemBox(type))
            Exception.GE_EXCEPT(ExceptionCodes.ERR_ITEM_NOT_FOUND, $"Cannot find an itembox of type {type}", "Inventory::getItemBox");
        return find(type);
    }

    /// <summary>Returns the first box bound to the kind of item, or the bag if there is none.</summary>
    public ItemBox? getItemBoxByKind(byte kind) =>
        itemBoxes.Values.FirstOrDefault(box => box.getItemTypeList().Contains(kind)) ?? getItemBox((uint)ItemBoxType.IB_Bag);

    /// <summary>
    /// Adds the item, if possible to an existing stack. The inventory's owner becomes the item's owner, even if the box refuses it.
    /// </summary>
    public bool addItem(Item? item, uint type, int index = -1, bool isNet = true, bool isInit = false)
    {
        if (item == null || !item.isLive() || getItemBox(type) is not { } box) return false;

        item.setOwner(owner);
        return box.addItem(item, index, isCheckStack: true, isNet, isInit);
    }

    /// <summary>Also returns true if there is no item at the index.</summary>
    public bool removeItem(uint type, int index) => getItem(type, index) is not { } item || removeItem(type, item);

    public bool removeItem(uint type, Item? item)
    {
        find(type)?.removeItem(item);
        return hasItemBox(type);
    }

    public Item? getItem(uint type, int index) => find(type)?.getItemByPos(index);
    public Item? getItem(uint type, ulong id, int slot) => find(type)?.getItemById(id, slot);
    public void clearItemBox(uint type) => find(type)?.removeAllItem();

    public void clearAllItemBox()
    {
        foreach (var box in itemBoxes.Values) box.removeAllItem();
    }

    /// <summary>Also destroys the items.</summary>
    public override void destroy()
    {
        var items = itemBoxes.Values.SelectMany(box => box.getItems()).OfType<Item>().ToArray();
        clearAllItemBox();
        foreach (var item in items) Engine.world.destroyItem(item.getId());
        itemBoxes.Clear();
        owner = null;
        base.destroy();
    }

    ItemBox? find(uint type) => itemBoxes.GetValueOrDefault(type);
}
