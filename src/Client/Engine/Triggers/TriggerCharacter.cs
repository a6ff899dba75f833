namespace GameEngine;

public sealed class TriggerCharacterInfo : TriggerInfo
{
    public uint dogId, dataId;
    public int propertyId;
}

/// <summary>Watches one property of characters. With a count it is active while at least so many of them pass.</summary>
public sealed class TriggerCharacter(ulong id) : Trigger(id, TriggerCharacterFactory.FACTORY_TYPE_NAME)
{
    readonly HashSet<ulong> mTouchList = [];
    Character? mCharacter;
    CharacterRelation mRelation;
    uint mDogId, mDataId;
    int mPropertyId = -1, mCount;
    bool mIsAllowOther;

    public Character? getCharacter() => mCharacter;

    public void setCharacter(Character? character)
    {
        mCharacter = character;
        foreach (var condition in mConditions)
            if (condition.getType() == ConditionType.CT_Character) condition.setCharacter(character);
    }

    public void setCount(int count) => mCount = count;

    /// <summary>Whether it also hears of characters other than its own object.</summary>
    public bool isAllowOther() => mIsAllowOther;
    public void setAllowOther(bool allow) => mIsAllowOther = allow;
    public CharacterRelation getRelation() => mRelation;
    public void setRelation(CharacterRelation relation) => mRelation = relation;
    public uint getDogId() => mDogId;
    public void setDogId(uint dogId) => mDogId = dogId;
    public uint getDataId() => mDataId;
    public void setDataId(uint dataId) => mDataId = dataId;
    public int getPropertyId() => mPropertyId;
    public void setPropertyId(int propertyId) => mPropertyId = propertyId;

    public override bool checkConditions()
    {
        bool passes = base.checkConditions();
        if (mCharacter == null) return passes;

        if (passes)
            mTouchList.Add(mCharacter.getId());
        else
            mTouchList.Remove(mCharacter.getId());
        return mCount == 0 ? passes : mTouchList.Count >= mCount;
    }

    public override void fromInfo(TriggerInfo info)
    {
        base.fromInfo(info);
        var own = (TriggerCharacterInfo)info;
        (mDogId, mDataId, mPropertyId) = (own.dogId, own.dataId, own.propertyId);
    }

    public override void toInfo(TriggerInfo info)
    {
        base.toInfo(info);
        var own = (TriggerCharacterInfo)info;
        (own.dogId, own.dataId, own.propertyId) = (mDogId, mDataId, mPropertyId);
    }

    public override void clear()
    {
        base.clear();
        mCharacter = null;
    }
}

public sealed class TriggerCharacterFactory() : Factory(FACTORY_TYPE_NAME, id => new TriggerCharacter(id))
{
    public const string FACTORY_TYPE_NAME = "Character";
}
