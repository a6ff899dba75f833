namespace GameEngine;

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

/// <summary>One kind of item.</summary>
public class DataItem(uint id) : Data(id)
{
    public override object? create(uint dataId) => new ItemAttribute(this);
}

/// <summary>One kind of item at one level. Times are in seconds.</summary>
public sealed class DataItemLevel(uint id, int lv) : Data(calculateID(id, (ushort)lv))
{
    // Made when they are asked for: there are tens of thousands of levels, most of them without any.
    List<KeyValuePair<int, int>>? mAttributes;
    List<ItemSlotInfo>? mSlots;
    List<ItemCostInfo>? mUpCosts, mUseCosts, mUnlockCosts;

    string[]? mResource;
    int mMaxEXP, mMaxDurability;
    uint mItemId = id, mBuffId, mSkillId, mNpcId, mDropId;
    float mUseTime, mProtectTime, mValidTime, mDisableTime;

    public ushort getLevel() => (ushort)lv;

    /// <summary>For a ticket, the item that it grants.</summary>
    public uint getItemId() => mItemId;
    public void setItemId(uint itemId) => mItemId = itemId;

    public List<KeyValuePair<int, int>> getAttributeList() => mAttributes ??= [];

    public void addAttribute(int key, int val)
    {
        if (key != 0) getAttributeList().Add(new(key, val));
    }

    /// <summary>The sub-items that an item of this level carries.</summary>
    public List<ItemSlotInfo> getSlotList() => mSlots ??= [];

    /// <summary>An index past the end appends.</summary>
    public void addSlot(int index, uint dataId, int level)
    {
        var slots = getSlotList();
        var slot = new ItemSlotInfo { dataId = dataId, level = level };
        if (index < slots.Count)
            slots[index] = slot;
        else
            slots.Add(slot);
    }

    public List<ItemCostInfo> getUpCostList() => mUpCosts ??= [];
    public void addUpCost(uint dataId, int count) => getUpCostList().Add(new() { dataId = dataId, count = count });
    public List<ItemCostInfo> getUseCostList() => mUseCosts ??= [];
    public void addUseCost(uint dataId, int count) => getUseCostList().Add(new() { dataId = dataId, count = count });
    public List<ItemCostInfo> getUnlockCostList() => mUnlockCosts ??= [];
    public void addUnlockCost(uint dataId, int count) => getUnlockCostList().Add(new() { dataId = dataId, count = count });

    public int getMaxEXP() => mMaxEXP;
    public void setMaxEXP(int max) => mMaxEXP = max;
    public int getMaxDurability() => mMaxDurability;
    public void setMaxDurability(int max) => mMaxDurability = max;
    public float getUseTime() => mUseTime;
    public void setUseTime(float seconds) => mUseTime = seconds;
    public float getProtectTime() => mProtectTime;
    public void setProtectTime(float seconds) => mProtectTime = seconds;
    public float getValidTime() => mValidTime;
    public void setValidTime(float seconds) => mValidTime = seconds;
    public float getDisableTime() => mDisableTime;
    public void setDisableTime(float seconds) => mDisableTime = seconds;
    public uint getBuffId() => mBuffId;
    public void setBuffId(uint buffId) => mBuffId = buffId;
    public uint getSkillId() => mSkillId;
    public void setSkillId(uint skillId) => mSkillId = skillId;
    public uint getNpcId() => mNpcId;
    public void setNpcId(uint npcId) => mNpcId = npcId;
    public uint getDropId() => mDropId;
    public void setDropId(uint dropId) => mDropId = dropId;
    public string[]? getResource() => mResource;
    public void setResource(string[]? names) => mResource = names;
}

/// <summary>One kind of item at one level and quality.</summary>
public sealed class DataItemQuality(uint id, byte lv, byte quality) : Data(calculateID(id, lv, quality))
{
    readonly List<KeyValuePair<int, int>> mAttributes = [], mCosts = [];
    uint mExp;

    public static uint calculateID(uint id, byte lv, byte quality) => id * 1000000 + lv * 1000u + quality;

    public uint getItemId() => id;
    public byte getLevel() => lv;
    public byte getQuality() => quality;
    public uint getExp() => mExp;
    public void setExp(uint exp) => mExp = exp;
    public List<KeyValuePair<int, int>> getAttributeList() => mAttributes;
    public List<KeyValuePair<int, int>> getCostList() => mCosts;

    public void addAttribute(int key, int val)
    {
        if (key != 0) mAttributes.Add(new(key, val));
    }

    public void addCost(int key, int val)
    {
        if (key != 0) mCosts.Add(new(key, val));
    }
}
