namespace GameEngine;

/// <summary>The standard boxes; higher numbers are the game's own.</summary>
public enum ItemBoxType { IB_Bag, IB_Equip, IB_Fashion, IB_Currency, IB_Warehouse, IB_Count }

/// <summary>A character's item boxes, by number.</summary>
public sealed class Inventory(Character? owner) : AllocatedObject
{
    readonly OrderedDictionary<uint, ItemBox> itemBoxes = [];

    public Character? getOwner() => owner;
    public bool hasItemBox(uint type) => itemBoxes.ContainsKey(type);

    /// <summary>A number that is taken is logged and gives the box that has it.</summary>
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

    /// <summary>The first box bound to the kind, else the bag.</summary>
    public ItemBox? getItemBoxByKind(byte kind) =>
        itemBoxes.Values.FirstOrDefault(box => box.getItemTypeList().Contains(kind)) ?? getItemBox((uint)ItemBoxType.IB_Bag);

    /// <summary>
    /// Adds the item, to a stack of its kind where there is one. It belongs to the owner from now on, even if the box refuses it.
    /// </summary>
    public bool addItem(Item? item, uint type, int index = -1, bool isNet = true, bool isInit = false)
    {
        if (item == null || !item.isLive() || getItemBox(type) is not { } box) return false;

        item.setOwner(owner);
        return box.addItem(item, index, isCheckStack: true, isNet, isInit);
    }

    /// <summary>True also when the place is empty.</summary>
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

    /// <summary>Its items are destroyed with it.</summary>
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
