namespace GameEngine;

// Plain values that describe the kind of item. Changing them sends no messages.
public partial class ItemAttribute
{
    List<ItemCostInfo> useCost = [];
    string[]? resName = [];
    int[] keyword = [];
    string name = "", iconName = "", desc = "";
    ItemKind kind;
    uint box;
    int race;
    short useCount;
    ushort repeatMax;
    ushort stackUse = 1;
    byte group;
    byte detail;
    bool autoUse;
    bool destroyUsed;

    public ItemKind getKind() => kind;

    /// <summary>Also sets the use count of gifts to 1, and marks them to be destroyed when used.</summary>
    public void setKind(ItemKind kind)
    {
        this.kind = kind;
        if (kind == ItemKind.IK_Gift)
        {
            useCount = 1;
            destroyUsed = true;
        }
    }

    /// <summary>Items of one kind and group share their protection time.</summary>
    public byte getGroup() => group;
    public void setGroup(byte group) => this.group = group;

    /// <summary>Number of the box that the item is added to when it is granted.</summary>
    public uint getBox() => box;
    public void setBox(uint box) => this.box = box;

    /// <summary>Maximum number of units in one box; 0 for no limit.</summary>
    public ushort getRepeatMax() => repeatMax;
    public void setRepeatMax(ushort max) => repeatMax = max;

    /// <summary>Number of units that one use consumes.</summary>
    public ushort getStackUse() => stackUse;
    public void setStackUse(ushort units) => stackUse = units;

    /// <summary>Returns the first name if the index is out of range.</summary>
    public string getResName(int id = 0) => resName?.ElementAtOrDefault(id) ?? resName?.FirstOrDefault() ?? "";
    public void setResName(string[]? names) => resName = names;

    public byte getDetail() => detail;
    public void setDetail(byte detail) => this.detail = detail;
    public string getName() => name;
    public void setName(string name) => this.name = name;
    public string getIconName() => iconName;
    public void setIconName(string name) => iconName = name;
    public string getDesc() => desc;
    public void setDesc(string desc) => this.desc = desc;
    public int getRace() => race;
    public void setRace(int race) => this.race = race;
    public int[] getKeyword() => keyword;
    public void setKeyword(int[] keywords) => keyword = keywords;
    public virtual List<ItemCostInfo> getUseCost() => useCost;
    public void setUseCost(List<ItemCostInfo> cost) => useCost = cost;
    public short getUseCount() => useCount;
    public void setUseCount(short count) => useCount = count;
    public bool isAutoUse() => autoUse;
    public void setAutoUse(bool value) => autoUse = value;
    public bool isDestroyUsed() => destroyUsed;
    public void setDestroyUsed(bool value) => destroyUsed = value;

    void copyDescription(ItemAttribute source)
    {
        kind = source.kind;
        group = source.group;
        detail = source.detail;
        race = source.race;
        name = source.name;
        iconName = source.iconName;
        desc = source.desc;
        resName = source.resName;
        keyword = source.keyword;
    }
}
