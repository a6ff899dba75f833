/*
 * Holds an item's values as properties found by number and keeps them within their limits. The
 * constructor creates the properties with defaults; setLevel and setQuality then fetch the
 * matching data record, and the level's record supplies durability, resource, slots and times.
 * Several setters clamp against a maximum stored as a property of its own, so set the maximum
 * before the value it limits. The attribute and its Item refer to each other: changes leave
 * through onChanageFun to the item and its owner, while ItemBox reads and writes stacks here and
 * sorts by these values.
 */
namespace GameEngine;

/// <summary>
/// Values run from 0 for IK_None to 13 for IK_Build by position, so a member inserted in the middle
/// renumbers those after it.
/// </summary>
public enum ItemKind
{
    IK_None, IK_EQUIPMENT, IK_POTION, IK_PET, IK_Mounts, IK_MISSION, IK_MATERIAL, IK_BOOK, IK_Gift, IK_Key, IK_Gem, IK_Money, IK_Ticket,
    IK_Build,
}

/// <summary>Properties of an item. When a notifying property changes, the item and its owner receive a message.</summary>
public partial class ItemAttribute : Attribute
{
    public const int
        ID_Level = 0,
        ID_Name = 1,
        ID_Quality = 2,
        ID_QualityMax = 3,
        ID_Star = 4,
        ID_StarMax = 5,
        ID_Price = 6,
        ID_Figure = 7,

        ID_Stack = 10,
        ID_StackMax = 11,
        ID_LevelMax = 12,
        ID_SlotMax = 13,
        ID_State = 14,

        ID_CreateDate = 20,
        ID_ValidDate = 21,
        ID_ValidTime = 22,
        ID_ValidCDTime = 23,
        ID_DisableDate = 24,
        ID_DisableTime = 25,
        ID_DisableCDTime = 26,
        ID_UseDate = 27,
        ID_UseTime = 28,
        ID_UseCDTime = 29,
        ID_ProtectDate = 30,
        ID_ProtectTime = 31,
        ID_ProtectCDTime = 32,

        ID_EXP = 40,
        ID_Durability = 41,
        ID_SortOrder = 50;

    // For games that store items: the position, and additional data.
    const int
        ID_BoxType = -10,
        ID_Index = -11,
        ID_Property = -13;

    /// <summary>
    /// These fields give the methods here direct access. The dates, box type, index and Property
    /// have no field and are reached by id.
    /// </summary>
    readonly Property<int> level, levelMax;
    readonly Property<int> exp, durability;
    readonly Property<int> price, sortOrder;
    readonly Property<byte> quality, qualityMax;
    readonly Property<byte> star, starMax;
    readonly Property<byte> slotMax;
    readonly Property<byte> state;
    readonly Property<ushort> stack, stackMax;
    readonly Property<float> figure;
    readonly Property<float> validTime, disableTime, useTime, protectTime;
    /// <summary>
    /// Null until setLevel finds a record, and null again when a later lookup fails. While it is
    /// null, experience and durability are limited only by int.MaxValue.
    /// </summary>
    DataItemLevel? dataLevel;
    DataItemQuality? dataQuality;
    Item? item;

    public ItemAttribute(Data? data) : base(data)
    {
        // Read once, so that the five date properties of a new attribute start with the same local
        // time.
        var now = Clock.UtcNow.ToLocalTime();
        level = notifying(ID_Level, "Level", 1, setLevel, getLevel, isDB: true);
        levelMax = silent(ID_LevelMax, "LevelMax", 9999);
        quality = notifying<byte>(ID_Quality, "Quality", 0, setQuality, getQuality, isDB: true);
        qualityMax = notifying<byte>(ID_QualityMax, "QualityMax", 99);
        star = notifying<byte>(ID_Star, "Star", 0, setStar, getStar, isDB: true);
        starMax = notifying<byte>(ID_StarMax, "StarMax", 99);
        price = notifying(ID_Price, "Price", 0);
        figure = notifying(ID_Figure, "Figure", 0f);
        // With maximum and stack both 1, a new item has no free stack space (1 - 1 = 0), so
        // ItemBox doesn't merge others into it until a larger maximum is set.
        stackMax = notifying<ushort>(ID_StackMax, "StackMax", 1);
        stack = notifying<ushort>(ID_Stack, "Stack", 1, isDB: true);
        slotMax = notifying<byte>(ID_SlotMax, "SlotMax", 0, isDB: true);
        notifying(ID_CreateDate, "CreateDate", now, isDB: true);
        validTime = silent(ID_ValidTime, "ValidTime", 0f);
        notifying(ID_ValidDate, "ValidDate", now, isDB: true);
        disableTime = silent(ID_DisableTime, "DisableTime", 999f);
        notifying(ID_DisableDate, "DisableDate", now, isDB: true);
        useTime = notifying(ID_UseTime, "UseTime", 0f);
        notifying(ID_UseDate, "UseDate", now, isDB: true);
        protectTime = notifying(ID_ProtectTime, "ProtectTime", 0f);
        notifying(ID_ProtectDate, "ProtectDate", now, isDB: true);
        notifying(ID_BoxType, "BoxType", 0u, isRecover: false, isNet: false, isDB: true);
        notifying<ushort>(ID_Index, "Index", 0, isRecover: false, isNet: false, isDB: true);
        state = notifying(ID_State, "State", (byte)ItemState.IS_Normal, isRecover: false, isDB: true);
        notifying(ID_Property, "Property", "", isRecover: false, isNet: false, isDB: true);
        sortOrder = notifying(ID_SortOrder, "SortOrder", -1, isDB: true);
        exp = notifying(ID_EXP, "EXP", 0, isDB: true);
        durability = notifying(ID_Durability, "Durability", 0, isDB: true);
    }

    public Item? getItem() => item;
    /// <summary>
    /// Only stores the reference. A level applied earlier has not filled this item's slots, and
    /// setting that level again returns before it reaches them if its record was found.
    /// </summary>
    public void setItem(Item? item) => this.item = item;
    public DataItemLevel? getDataLevel() => dataLevel;
    public DataItemQuality? getDataQuality() => dataQuality;

    public virtual int getLevel(bool isInit = false) => level.get(isInit);
    public virtual int getLevelMax(bool isInit = false) => levelMax.get(isInit);
    public virtual void setLevelMax(int val, bool isInit = false) => levelMax.set(val, isInit);

    /// <summary>
    /// Also sets the durability, sub-items and times from the level's record. Returns false if that record is already in use or doesn't
    /// exist.
    /// </summary>
    public virtual bool setLevel(int lv, bool isInit = false, object? data = null)
    {
        // With the default maximum of 9999, a level of 12000 becomes 9999 and -3 becomes 0.
        lv = Math.Min(Math.Max(lv, 0), getLevelMax());
        // The value is stored before the record is checked, so it can change even when the method
        // returns false.
        level.set(lv, isInit);
        // Setting the same level again stops here, which keeps it from refilling the durability
        // and restarting the countdowns.
        if (dataLevel?.getLevel() == lv) return false;

        uint record = Data.calculateID(getDataId(), lv);
        // The field is overwritten even if nothing is found. Durability, slots and times then keep
        // their former values, and the next call for this level searches again.
        dataLevel = DataManager.getSingletonPtr().getData(DataManager.ID_ItemLevel, record) as DataItemLevel;
        if (dataLevel == null) return false;

        // Must come after dataLevel is replaced, because setDurability clamps to that record's
        // maximum. The item ends up with full durability for its new level.
        setDurability(dataLevel.getMaxDurability(), isInit: true);
        setResName(dataLevel.getResource());
        setSlotMax((byte)dataLevel.getSlotList().Count, isInit: true);
        item?.fillSlots(dataLevel.getSlotList());
        restartCountdowns(dataLevel);
        item?.getDropRepresent()?.needUpdate(false);
        item?.getCloneRepresent()?.needUpdate(false);
        return true;
    }

    public virtual byte getQuality(bool isInit = false) => quality.get(isInit);
    public virtual byte getQualityMax(bool isInit = false) => qualityMax.get(isInit);
    public virtual void setQualityMax(byte val, bool isInit = false) => qualityMax.set(val, isInit);

    /// <summary>Returns false if the record of that quality is already in use.</summary>
    public virtual bool setQuality(byte val, bool isInit = false, object? data = null)
    {
        val = Math.Min(val, getQualityMax());
        quality.set(val, isInit);
        if (dataQuality?.getQuality() == val) return false;

        // The key includes the current level, so the level has to be set before the quality. If no
        // record exists, dataQuality becomes null and the method still returns true.
        uint record = DataItemQuality.calculateID(getDataId(), (byte)getLevel(), val);
        dataQuality = DataManager.getSingletonPtr().getData(DataManager.ID_ItemQuality, record) as DataItemQuality;
        return true;
    }

    public virtual byte getStar(bool isInit = false) => star.get(isInit);
    public virtual byte getStarMax(bool isInit = false) => starMax.get(isInit);
    public virtual void setStarMax(byte val, bool isInit = false) => starMax.set(val, isInit);
    /// <summary>
    /// Unlike level and quality, a star has no record to look up, so this returns true even when
    /// the value was limited or unchanged.
    /// </summary>
    public virtual bool setStar(byte val, bool isInit = false, object? data = null) => store(star, Math.Min(val, getStarMax()), isInit);

    public ushort getStack(bool isInit = false) => stack.get(isInit);
    public ushort getStackMax(bool isInit = false) => stackMax.get(isInit);
    public void setStackMax(ushort val, bool isInit = false) => stackMax.set(val, isInit);

    /// <summary>An empty stack marks the item for unloading.</summary>
    public virtual bool setStack(int num, bool isInit = false)
    {
        // Clamped as an int before the cast, so a computed amount can't wrap: with a maximum of
        // 99, 70000 gives 99 and -3 gives 0.
        stack.set((ushort)Math.Clamp(num, 0, getStackMax()), isInit);
        // Tests the stored value, so a negative amount that was clamped to 0 also marks the item.
        if (getStack() == 0) item?.setNeedUnload(true);
        return true;
    }

    // These setters limit experience and durability to the level's maximum, and never change the initial value.
    public virtual float getEXP(bool isInit = false) => exp.get(isInit);
    /// <summary>
    /// Experience above the level's maximum is dropped, not carried into the next level: with a
    /// maximum of 100, 130 is stored as 100.
    /// </summary>
    public virtual bool setEXP(int val, bool isInit = false) => store(exp, Math.Clamp(val, 0, dataLevel?.getMaxEXP() ?? int.MaxValue));
    public virtual int getDurability(bool isInit = false) => durability.get(isInit);
    /// <summary>
    /// The record's maximum must not be negative, since Math.Clamp throws when the upper limit is
    /// below the lower one.
    /// </summary>
    public virtual bool setDurability(int val, bool isInit = false) =>
        store(durability, Math.Clamp(val, 0, dataLevel?.getMaxDurability() ?? int.MaxValue));

    public virtual byte getSlotMax(bool isInit = false) => slotMax.get(isInit);
    public virtual void setSlotMax(byte val, bool isInit = false) => slotMax.set(val, isInit);
    public virtual float getPrice(bool isInit = false) => price.get(isInit);
    public virtual void setPrice(int val, bool isInit = false) => price.set(val, isInit);
    public virtual float getFigure(bool isInit = false) => figure.get(isInit);
    public virtual void setFigure(float val, bool isInit = false) => figure.set(val, isInit);
    /// <summary>
    /// ItemBox negates this as its first sort key, so higher values come first: 5 becomes -5 and
    /// precedes the default -1, which becomes 1.
    /// </summary>
    public int getSortOrder(bool isInit = false) => sortOrder.get(isInit);
    public virtual void setSortOrder(int val, bool isInit = false) => sortOrder.set(val, isInit);

    /// <summary>Returns a partial copy for the same item, with its initial level and stack.</summary>
    public virtual ItemAttribute clone()
    {
        // The item is attached before setLevel runs, so the slot filling and visual updates there
        // act on the item that both attributes share.
        var copy = new ItemAttribute(getData()) { item = item };
        copy.setLevel(getLevel(isInit: true), isInit: true);
        foreach (var property in new PropertyBase[] { quality, star, price, figure, protectTime, validTime, disableTime })
            copy.getProperty(property.getId())!.copy(property);

        copy.copyDescription(this);
        // The maximum goes first because setStack clamps to it.
        copy.setStackMax(getStackMax(isInit: true), isInit: true);
        copy.setStack(getStack(isInit: true), isInit: true);
        return copy;
    }

    /// <summary>
    /// The item is told before its owner. Without an item nobody is told, and an item without an
    /// owner gets the message alone.
    /// </summary>
    protected override void onChanageFun(PropertyBase p)
    {
        item?.onMessage(MessageManager.MSG_ItemProperty, p);
        item?.getOwner()?.onMessage(MessageManager.MSG_ItemProperty, p);
    }

    /// <summary>
    /// Lets setters that must return a bool stay single expressions; the result is true whether or
    /// not the value changed.
    /// </summary>
    static bool store<T>(Property<T> property, T value, bool isInit = false) where T : notnull
    {
        property.set(value, isInit);
        return true;
    }
}
