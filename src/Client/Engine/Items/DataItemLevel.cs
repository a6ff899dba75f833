/*
 * Holds the table values for an item at one level, stored under an id combined from both.
 * ItemAttribute.restartCountdowns copies the four times into an item's attributes, Item.fillSlots
 * receives sub-items as ItemSlotInfo entries, and a ticket reads the item to grant. The list
 * getters create their list on first access and keep it, so callers get the stored list itself and
 * changes to it persist.
 */
namespace GameEngine;

/// <summary>One kind of item at one level. Times are in seconds.</summary>
public sealed class DataItemLevel(uint id, int lv) : Data(calculateID(id, (ushort)lv))
{
    // Created on demand, since there are very many levels.
    List<KeyValuePair<int, int>>? attributes;
    /// <summary>
    /// The position in such a list is the slot number in Item.fillSlots, so the order matters.
    /// </summary>
    List<ItemSlotInfo>? slots;
    List<ItemCostInfo>? upCosts, useCosts, unlockCosts;

    string[]? resource;
    int maxEXP, maxDurability;
    /// <summary>
    /// Starts as the item's own id, so a ticket grants its own kind unless setItemId is called.
    /// </summary>
    uint itemId = id;
    uint buffId;
    uint skillId;
    uint npcId;
    uint dropId;
    /// <summary>
    /// A countdown is clamped to its time and only runs out from above 0, so an item with a
    /// validTime of 0 doesn't expire in update.
    /// </summary>
    float useTime, protectTime, validTime, disableTime;

    /// <summary>
    /// The cast keeps the low 16 bits, matching the id: level 65537 becomes 1.
    /// </summary>
    public ushort getLevel() => (ushort)lv;

    /// <summary>The item that a ticket grants.</summary>
    public uint getItemId() => itemId;
    public void setItemId(uint itemId) => this.itemId = itemId;

    public List<KeyValuePair<int, int>> getAttributeList() => attributes ??= [];

    public void addAttribute(int key, int val)
    {
        // Key 0 marks an empty entry and is skipped.
        if (key != 0) getAttributeList().Add(new(key, val));
    }

    /// <summary>Sub-items that an item of this level contains.</summary>
    public List<ItemSlotInfo> getSlotList() => slots ??= [];

    /// <summary>Replaces the slot at the index, or appends a new one if the index is past the end.</summary>
    public void addSlot(int index, uint dataId, int level)
    {
        var slots = getSlotList();
        var slot = new ItemSlotInfo { dataId = dataId, level = level };
        // With two slots, index 1 replaces the second, while index 5 appends at position 2. Gaps
        // aren't kept, so add slots in ascending order, and never with a negative index.
        if (index < slots.Count)
            slots[index] = slot;
        else
            slots.Add(slot);
    }

    public List<ItemCostInfo> getUpCostList() => upCosts ??= [];
    /// <summary>
    /// Costs aren't merged: adding the same dataId twice gives two entries.
    /// </summary>
    public void addUpCost(uint dataId, int count) => getUpCostList().Add(new() { dataId = dataId, count = count });
    public List<ItemCostInfo> getUseCostList() => useCosts ??= [];
    public void addUseCost(uint dataId, int count) => getUseCostList().Add(new() { dataId = dataId, count = count });
    public List<ItemCostInfo> getUnlockCostList() => unlockCosts ??= [];
    public void addUnlockCost(uint dataId, int count) => getUnlockCostList().Add(new() { dataId = dataId, count = count });

    public int getMaxEXP() => maxEXP;
    public void setMaxEXP(int max) => maxEXP = max;
    public int getMaxDurability() => maxDurability;
    public void setMaxDurability(int max) => maxDurability = max;
    public float getUseTime() => useTime;
    public void setUseTime(float seconds) => useTime = seconds;
    public float getProtectTime() => protectTime;
    public void setProtectTime(float seconds) => protectTime = seconds;
    public float getValidTime() => validTime;
    public void setValidTime(float seconds) => validTime = seconds;
    public float getDisableTime() => disableTime;
    public void setDisableTime(float seconds) => disableTime = seconds;
    public uint getBuffId() => buffId;
    public void setBuffId(uint buffId) => this.buffId = buffId;
    public uint getSkillId() => skillId;
    public void setSkillId(uint skillId) => this.skillId = skillId;
    public uint getNpcId() => npcId;
    public void setNpcId(uint npcId) => this.npcId = npcId;
    public uint getDropId() => dropId;
    public void setDropId(uint dropId) => this.dropId = dropId;
    public string[]? getResource() => resource;
    public void setResource(string[]? names) => resource = names;
}

public sealed class ItemCostInfo
{
    public uint dataId;
    public int count;
}

public sealed class ItemSlotInfo
{
    public uint dataId;
    public int level;
}
