namespace GameEngine;

public enum ItemKind
{
    IK_None, IK_EQUIPMENT, IK_POTION, IK_PET, IK_Mounts, IK_MISSION, IK_MATERIAL, IK_BOOK, IK_Gift, IK_Key, IK_Gem, IK_Money, IK_Ticket, IK_Build,
}

/// <summary>The properties of one item. Every change reaches the item and its owner as a message.</summary>
public partial class ItemAttribute : Attribute
{
    public const int ID_Level = 0, ID_Name = 1, ID_Quality = 2, ID_QualityMax = 3, ID_Star = 4, ID_StarMax = 5, ID_Price = 6, ID_Figure = 7;
    public const int ID_Stack = 10, ID_StackMax = 11, ID_LevelMax = 12, ID_SlotMax = 13, ID_State = 14;
    public const int ID_CreateDate = 20, ID_ValidDate = 21, ID_ValidTime = 22, ID_ValidCDTime = 23;
    public const int ID_DisableDate = 24, ID_DisableTime = 25, ID_DisableCDTime = 26, ID_UseDate = 27, ID_UseTime = 28, ID_UseCDTime = 29;
    public const int ID_ProtectDate = 30, ID_ProtectTime = 31, ID_ProtectCDTime = 32, ID_EXP = 40, ID_Durability = 41, ID_SortOrder = 50;

    readonly Property<int> mLevel, mLevelMax, mPrice, mSortOrder, mEXP, mDurability;
    readonly Property<byte> mQuality, mQualityMax, mStar, mStarMax, mSlotMax, mState;
    readonly Property<ushort> mStackMax, mStack;
    readonly Property<float> mFigure, mValidTime, mDisableTime, mUseTime, mProtectTime;
    DataItemLevel? mDataLevel;
    DataItemQuality? mDataQuality;
    Item? mItem;

    public ItemAttribute(Data? data) : base(data)
    {
        var now = Clock.UtcNow.ToLocalTime();
        mLevel = notifying(ID_Level, "Level", 1, setLevel, getLevel, isDB: true);
        mLevelMax = silent(ID_LevelMax, "LevelMax", 9999);
        mQuality = notifying<byte>(ID_Quality, "Quality", 0, setQuality, getQuality, isDB: true);
        mQualityMax = notifying<byte>(ID_QualityMax, "QualityMax", 99);
        mStar = notifying<byte>(ID_Star, "Star", 0, setStar, getStar, isDB: true);
        mStarMax = notifying<byte>(ID_StarMax, "StarMax", 99);
        mPrice = notifying(ID_Price, "Price", 0);
        mFigure = notifying(ID_Figure, "Figure", 0f);
        mStackMax = notifying<ushort>(ID_StackMax, "StackMax", 1);
        mStack = notifying<ushort>(ID_Stack, "Stack", 1, isDB: true);
        mSlotMax = notifying<byte>(ID_SlotMax, "SlotMax", 0, isDB: true);
        notifying(ID_CreateDate, "CreateDate", now, isDB: true);
        mValidTime = silent(ID_ValidTime, "ValidTime", 0f);
        notifying(ID_ValidDate, "ValidDate", now, isDB: true);
        mDisableTime = silent(ID_DisableTime, "DisableTime", 999f);
        notifying(ID_DisableDate, "DisableDate", now, isDB: true);
        mUseTime = notifying(ID_UseTime, "UseTime", 0f);
        notifying(ID_UseDate, "UseDate", now, isDB: true);
        mProtectTime = notifying(ID_ProtectTime, "ProtectTime", 0f);
        notifying(ID_ProtectDate, "ProtectDate", now, isDB: true);
        notifying(-10, "BoxType", 0u, isRecover: false, isNet: false, isDB: true);
        notifying<ushort>(-11, "Index", 0, isRecover: false, isNet: false, isDB: true);
        mState = notifying(ID_State, "State", (byte)ItemState.IS_Normal, isRecover: false, isDB: true);
        notifying(-13, "Property", "", isRecover: false, isNet: false, isDB: true);
        mSortOrder = notifying(ID_SortOrder, "SortOrder", -1, isDB: true);
        mEXP = notifying(ID_EXP, "EXP", 0, isDB: true);
        mDurability = notifying(ID_Durability, "Durability", 0, isDB: true);
    }

    public Item? getItem() => mItem;
    public void setItem(Item? item) => mItem = item;
    public DataItemLevel? getDataLevel() => mDataLevel;
    public DataItemQuality? getDataQuality() => mDataQuality;

    public virtual int getLevel(bool isInit = false) => mLevel.get(isInit);
    public virtual int getLevelMax(bool isInit = false) => mLevelMax.get(isInit);
    public virtual void setLevelMax(int val, bool isInit = false) => mLevelMax.set(val, isInit);

    /// <summary>Takes durability, sub-items and times from the level's record. False when it holds that record already, or there is none.</summary>
    public virtual bool setLevel(int lv, bool isInit = false, object? data = null)
    {
        lv = Math.Min(Math.Max(lv, 0), getLevelMax());
        mLevel.set(lv, isInit);
        if (mDataLevel?.getLevel() == lv) return false;

        mDataLevel = DataManager.getSingletonPtr().getData(DataManager.ID_ItemLevel, Data.calculateID(getDataId(), lv)) as DataItemLevel;
        if (mDataLevel == null) return false;

        setDurability(mDataLevel.getMaxDurability(), isInit: true);
        setResName(mDataLevel.getResource());
        setSlotMax((byte)mDataLevel.getSlotList().Count, isInit: true);
        mItem?.fillSlots(mDataLevel.getSlotList());
        restartCountdowns(mDataLevel);
        mItem?.getDropRepresent()?.needUpdate(false);
        mItem?.getCloneRepresent()?.needUpdate(false);
        return true;
    }

    public virtual byte getQuality(bool isInit = false) => mQuality.get(isInit);
    public virtual byte getQualityMax(bool isInit = false) => mQualityMax.get(isInit);
    public virtual void setQualityMax(byte val, bool isInit = false) => mQualityMax.set(val, isInit);

    /// <summary>False when it holds the record of that quality already.</summary>
    public virtual bool setQuality(byte val, bool isInit = false, object? data = null)
    {
        val = Math.Min(val, getQualityMax());
        mQuality.set(val, isInit);
        if (mDataQuality?.getQuality() == val) return false;

        uint record = DataItemQuality.calculateID(getDataId(), (byte)getLevel(), val);
        mDataQuality = DataManager.getSingletonPtr().getData(DataManager.ID_ItemQuality, record) as DataItemQuality;
        return true;
    }

    public virtual byte getStar(bool isInit = false) => mStar.get(isInit);
    public virtual byte getStarMax(bool isInit = false) => mStarMax.get(isInit);
    public virtual void setStarMax(byte val, bool isInit = false) => mStarMax.set(val, isInit);
    public virtual bool setStar(byte val, bool isInit = false, object? data = null) => store(mStar, Math.Min(val, getStarMax()), isInit);

    public ushort getStack(bool isInit = false) => mStack.get(isInit);
    public ushort getStackMax(bool isInit = false) => mStackMax.get(isInit);
    public void setStackMax(ushort val, bool isInit = false) => mStackMax.set(val, isInit);

    /// <summary>An empty stack marks the item for unloading.</summary>
    public virtual bool setStack(int num, bool isInit = false)
    {
        mStack.set((ushort)Math.Clamp(num, 0, getStackMax()), isInit);
        if (getStack() == 0) mItem?.setNeedUnload(true);
        return true;
    }

    // Between 0 and the level's maximum; never the initial value.
    public virtual float getEXP(bool isInit = false) => mEXP.get(isInit);
    public virtual bool setEXP(int val, bool isInit = false) => store(mEXP, Math.Clamp(val, 0, mDataLevel?.getMaxEXP() ?? int.MaxValue));
    public virtual int getDurability(bool isInit = false) => mDurability.get(isInit);
    public virtual bool setDurability(int val, bool isInit = false) => store(mDurability, Math.Clamp(val, 0, mDataLevel?.getMaxDurability() ?? int.MaxValue));

    public virtual byte getSlotMax(bool isInit = false) => mSlotMax.get(isInit);
    public virtual void setSlotMax(byte val, bool isInit = false) => mSlotMax.set(val, isInit);
    public virtual float getPrice(bool isInit = false) => mPrice.get(isInit);
    public virtual void setPrice(int val, bool isInit = false) => mPrice.set(val, isInit);
    public virtual float getFigure(bool isInit = false) => mFigure.get(isInit);
    public virtual void setFigure(float val, bool isInit = false) => mFigure.set(val, isInit);
    public int getSortOrder(bool isInit = false) => mSortOrder.get(isInit);
    public virtual void setSortOrder(int val, bool isInit = false) => mSortOrder.set(val, isInit);

    /// <summary>A set for the same item with the initial level and stack. What belongs to its use, and the countdowns, start fresh.</summary>
    public virtual ItemAttribute clone()
    {
        var copy = new ItemAttribute(getData()) { mItem = mItem };
        copy.setLevel(getLevel(isInit: true), isInit: true);
        foreach (var property in new PropertyBase[] { mQuality, mStar, mPrice, mFigure, mProtectTime, mValidTime, mDisableTime })
            copy.getProperty(property.getId())!.copy(property);

        copy.takeDescriptionOf(this);
        copy.setStackMax(getStackMax(isInit: true), isInit: true);
        copy.setStack(getStack(isInit: true), isInit: true);
        return copy;
    }

    protected override void onChanageFun(PropertyBase p)
    {
        mItem?.onMessage(MessageManager.MSG_ItemProperty, p);
        mItem?.getOwner()?.onMessage(MessageManager.MSG_ItemProperty, p);
    }

    static bool store<T>(Property<T> property, T value, bool isInit = false) where T : notnull
    {
        property.set(value, isInit);
        return true;
    }
}
