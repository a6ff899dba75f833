namespace GameEngine;

// What kind of thing the item is: plain values whose changes nobody hears of.
public partial class ItemAttribute
{
    List<ItemCostInfo> mUseCost = [];
    string[]? mResName = [];
    int[] mKeyword = [];
    string mName = "", mIconName = "", mDesc = "";
    ItemKind mKind;
    uint mBox;
    int mRace;
    short mUseCount;
    ushort mRepeatMax, mStackUse = 1;
    byte mGroup, mDetail;
    bool mIsAutoUse, mIsDestroyUsed;

    public ItemKind getKind() => mKind;

    /// <summary>A gift can be used once and is then gone.</summary>
    public void setKind(ItemKind kind)
    {
        mKind = kind;
        if (kind == ItemKind.IK_Gift) (mUseCount, mIsDestroyUsed) = (1, true);
    }

    /// <summary>Items of one kind and group share their protection time.</summary>
    public byte getGroup() => mGroup;
    public void setGroup(byte group) => mGroup = group;

    /// <summary>The box into which the item goes when it is granted.</summary>
    public uint getBox() => mBox;
    public void setBox(uint box) => mBox = box;

    /// <summary>How many units of it one box may hold; 0 is without limit.</summary>
    public ushort getRepeatMax() => mRepeatMax;
    public void setRepeatMax(ushort max) => mRepeatMax = max;

    /// <summary>How many units one use takes.</summary>
    public ushort getStackUse() => mStackUse;
    public void setStackUse(ushort units) => mStackUse = units;

    /// <summary>An index outside the names gives the first.</summary>
    public string getResName(int id = 0) => mResName?.ElementAtOrDefault(id) ?? mResName?.FirstOrDefault() ?? "";
    public void setResName(string[]? names) => mResName = names;

    public byte getDetail() => mDetail;
    public void setDetail(byte detail) => mDetail = detail;
    public string getName() => mName;
    public void setName(string name) => mName = name;
    public string getIconName() => mIconName;
    public void setIconName(string name) => mIconName = name;
    public string getDesc() => mDesc;
    public void setDesc(string desc) => mDesc = desc;
    public int getRace() => mRace;
    public void setRace(int race) => mRace = race;
    public int[] getKeyword() => mKeyword;
    public void setKeyword(int[] keywords) => mKeyword = keywords;
    public virtual List<ItemCostInfo> getUseCost() => mUseCost;
    public void setUseCost(List<ItemCostInfo> cost) => mUseCost = cost;
    public short getUseCount() => mUseCount;
    public void setUseCount(short count) => mUseCount = count;
    public bool isAutoUse() => mIsAutoUse;
    public void setAutoUse(bool value) => mIsAutoUse = value;
    public bool isDestroyUsed() => mIsDestroyUsed;
    public void setDestroyUsed(bool value) => mIsDestroyUsed = value;

    void takeDescriptionOf(ItemAttribute source)
    {
        (mKind, mGroup, mDetail, mRace) = (source.mKind, source.mGroup, source.mDetail, source.mRace);
        (mName, mIconName, mDesc, mResName, mKeyword) = (source.mName, source.mIconName, source.mDesc, source.mResName, source.mKeyword);
    }
}
