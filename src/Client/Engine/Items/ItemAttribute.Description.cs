namespace GameEngine;

// What kind of thing the item is: plain values whose changes nobody hears of.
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

    /// <summary>A gift can be used once and is then gone.</summary>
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

    /// <summary>The box into which the item goes when it is granted.</summary>
    public uint getBox() => box;
    public void setBox(uint box) => this.box = box;

    /// <summary>How many units of it one box may hold; 0 is without limit.</summary>
    public ushort getRepeatMax() => repeatMax;
    public void setRepeatMax(ushort max) => repeatMax = max;

    /// <summary>How many units one use takes.</summary>
    public ushort getStackUse() => stackUse;
    public void setStackUse(ushort units) => stackUse = units;

    /// <summary>An index outside the names gives the first.</summary>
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

    void takeDescriptionOf(ItemAttribute source)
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
