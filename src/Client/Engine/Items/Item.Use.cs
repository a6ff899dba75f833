using static GameEngine.ItemState;

namespace GameEngine;

public partial class Item
{
    /// <summary>The seconds until items of a kind and group can be used again.</summary>
    static readonly OrderedDictionary<(ItemKind Kind, byte Group), float> protectedTimeMap = [];
    static bool msEnable = true;

    /// <summary>Enables or disables <see cref="use"/> for all items.</summary>
    public static void setEnable(bool val) => msEnable = val;
    public static bool isEnable() => msEnable;

    public float getProtectedTime() => getAttribute() is { } attribute ? protectedTimeMap.GetValueOrDefault(protectionKey(attribute)) : 0;

    /// <summary>
    /// Uses the item the given number of times, or stops its use if <paramref name="val"/> is false. Both reduce the stack, if there is
    /// one, and start the cool-down.
    /// </summary>
    public void use(bool val, ushort times = 1, ulong id = 0)
    {
        if (getAttribute() is not { } attribute || !msEnable) return;

        var stateBefore = val ? IS_Normal : IS_Using;
        if (attribute.getState() != stateBefore)
        {
            string refusal = val ? "Can not use item:" : "Can not unuse item:";
            LogManager.writeError($"{refusal}{attribute.getDataId()}");
            return;
        }

        if (!tryStartProtection(attribute)) return;

        attribute.setUseCDTime(attribute.getUseTime());
        attribute.setState(val ? IS_Using : IS_Normal);
        if (_useImpl(val, times, id)) finishUse(attribute, times);
    }

    /// <summary>Applies the item's effect. Only a server grants anything. Returns false if a ticket's item can't be added.</summary>
    public bool _useImpl(bool val, ushort count, ulong id)
    {
        if (!Engine.getSingletonPtr().isServer() || owner == null || getAttribute() is not { } attribute)
            return true;

        if (attribute.getKind() == ItemKind.IK_Ticket && attribute.getDataLevel() is { } level)
            return grant(owner, level.getItemId(), 1, ItemOrigin.IO_Ticket);

        if (attribute.getKind() == ItemKind.IK_Gift)
        {
            foreach (var content in getGiftContents())
                grant(owner, content.dataId, content.count * count, ItemOrigin.IO_Gift);
        }

        return true;
    }

    /// <summary>The contents of one gift. The engine's tables don't define them; games can override this.</summary>
    protected virtual IEnumerable<ItemCostInfo> getGiftContents() => [];

    internal static void countDownProtection(float seconds)
    {
        for (int i = 0; i < protectedTimeMap.Count; i++)
            protectedTimeMap.SetAt(i, Math.Max(0, protectedTimeMap.GetAt(i).Value - seconds));
    }

    internal static void clearProtection() => protectedTimeMap.Clear();

    static (ItemKind, byte) protectionKey(ItemAttribute attribute) => (attribute.getKind(), attribute.getGroup());

    /// <summary>Starts the protection time for items of this kind and group. Returns false if the last one isn't over yet.</summary>
    static bool tryStartProtection(ItemAttribute attribute)
    {
        var key = protectionKey(attribute);
        if (!protectedTimeMap.TryGetValue(key, out float left)) return true;
        if (left > 0) return false;

        protectedTimeMap[key] = attribute.getProtectTime();
        return true;
    }

    void finishUse(ItemAttribute attribute, ushort times)
    {
        owner?.onMessage(MessageManager.MSG_ItemUse, this);
        consume(attribute, times);

        // Let the cool-down determine the state again: an item without one can be used again immediately.
        attribute.setUseCDTime(attribute.getUseTime());
    }

    void consume(ItemAttribute attribute, ushort times)
    {
        if (attribute.getUseCount() > 0) attribute.setUseCount((short)(times - 1));

        bool stacks = attribute.getStackMax() != 1;
        if (stacks)
            attribute.setStack(attribute.getStack() - times * attribute.getStackUse());
        else if (attribute.isDestroyUsed())
            setNeedUnload(true);
    }

    // Money isn't added to the inventory.
    static bool grant(Character owner, uint dataId, int count, ItemOrigin origin)
    {
        if (Engine.world.createItem(dataId, null) is not { } item) return true;

        var attribute = item.getAttribute()!;
        item.setOrigin(origin);
        attribute.setStack(count);
        if (attribute.getKind() == ItemKind.IK_Money || owner.getInventory().addItem(item, attribute.getBox()))
            return true;

        Engine.world.destroyItem(item.getId());
        return false;
    }
}
