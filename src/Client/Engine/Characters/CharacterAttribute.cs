namespace GameEngine;

/// <summary>The properties that every character has. A change of a notifying one reaches the character as a message.</summary>
public partial class CharacterAttribute : Attribute
{
    readonly Property<string> mName;
    readonly Property<uint> mMaxHP, mHP, mMaxMP, mMP, mMaxAP, mAP, mMaxEXP, mEXP;
    readonly Property<float> mMaxEP, mEP, mTalkDistance, mHPHurt, mHPHit, mHPDelta;
    readonly Property<Vector2> mAttackRange, mSize;
    readonly Property<bool> mIsSelect;
    Character? mCharacter;
    uint mDogId;
    bool mIsStatic;

    public CharacterAttribute(Data? data) : base(data)
    {
        silent(ID_Level, "Level", 0u);
        mName = silent(ID_Name, "Name", "");
        mMaxHP = notifying(ID_MaxHP, "MaxHP", uint.MaxValue);
        mHP = notifying(ID_HP, "HP", 1u, setHP, getHP, isRecover: false);
        mMaxMP = notifying(ID_MaxMP, "MaxMP", uint.MaxValue);
        mMP = notifying(ID_MP, "MP", 0u, setMP, getMP, isRecover: false);
        mMaxAP = notifying(ID_MaxAP, "MaxAP", uint.MaxValue);
        mAP = notifying(ID_AP, "AP", 0u);
        mMaxEP = notifying(ID_MaxEP, "MaxEP", (float)uint.MaxValue);
        mEP = notifying(ID_EP, "EP", 0f);
        mMaxEXP = notifying(ID_MaxEXP, "MaxEXP", uint.MaxValue);
        mEXP = notifying(ID_EXP, "EXP", 0u);
        silent(ID_ActiveRange, "ActiveRange", new Vector2(10, 360));
        silent(ID_TrackRange, "TrackRange", new Vector2(0, 5));
        mAttackRange = silent(ID_AttackRange, "AttackRange", new Vector2(1, 0));
        mSize = notifying(ID_Size, "Size", new Vector2(-1, -1));
        silent(ID_FollowRange, "FollowRange", new Vector2(1, 10));
        mTalkDistance = silent(ID_TalkDistance, "TalkDistance", 2f);
        mHPHurt = notifying(ID_HPHurt, "HPHurt", 0f);
        mHPHit = notifying(ID_HPHit, "HPHit", 0f);
        mHPDelta = notifying(ID_HPDelta, "HPDelta", 0f);
        mIsSelect = notifying(ID_Select, "Select", true);
    }

    public Character? getCharacter() => mCharacter;
    public void setCharacter(Character? character) => mCharacter = character;

    /// <summary>By which a level's placements name the character.</summary>
    public uint getDogId() => mDogId;
    public void setDogId(uint id) => mDogId = id;

    /// <summary>A static character doesn't turn.</summary>
    public bool isStatic() => mIsStatic;
    public void setStatic(bool value) => mIsStatic = value;

    public string getName(bool isInit = false) => mName.get(isInit);
    public virtual void setName(string name, bool isInit = false) => mName.set(name, isInit);

    public uint getMaxHP(bool isInit = false) => mMaxHP.get(isInit);
    public void setMaxHP(uint val, bool isInit = false) => mMaxHP.set(val, isInit);
    public uint getHP(bool isInit = false) => mHP.get(isInit);

    /// <summary>At most the maximum; at 0 the character dies.</summary>
    public virtual bool setHP(uint val, bool isInit = false, object? data = null)
    {
        val = Math.Min(val, getMaxHP());
        mHP.set(val, isInit);
        if (val == 0) mCharacter?.die(0);
        return true;
    }

    public uint getMaxMP(bool isInit = false) => mMaxMP.get(isInit);
    public void setMaxMP(uint val, bool isInit = false) => mMaxMP.set(val, isInit);
    public uint getMP(bool isInit = false) => mMP.get(isInit);

    public virtual bool setMP(uint val, bool isInit = false, object? data = null)
    {
        mMP.set(Math.Min(val, getMaxMP()), isInit);
        return true;
    }

    public uint getMaxAP(bool isInit = false) => mMaxAP.get(isInit);
    public void setMaxAP(uint val, bool isInit = false) => mMaxAP.set(val, isInit);
    public uint getAP(bool isInit = false) => mAP.get(isInit);
    public void setAP(uint val, bool isInit = false) => mAP.set(Math.Min(val, getMaxAP()), isInit);

    public float getMaxEP(bool isInit = false) => mMaxEP.get(isInit);
    public void setMaxEP(float val, bool isInit = false) => mMaxEP.set(val, isInit);
    public float getEP(bool isInit = false) => mEP.get(isInit);
    public virtual void setEP(float val, bool isInit = false) => mEP.set(Math.Min(val, getMaxEP()), isInit);

    public uint getMaxEXP(bool isInit = false) => mMaxEXP.get(isInit);
    public void setMaxEXP(uint val, bool isInit = false) => mMaxEXP.set(val, isInit);
    public uint getEXP(bool isInit = false) => mEXP.get(isInit);
    public virtual void setEXP(uint val, bool isInit = false) => mEXP.set(val, isInit);

    public float getHPHurt(bool isInit = false) => mHPHurt.get(isInit);

    /// <summary>The same amount is noted as the creator's hit.</summary>
    public void setHPHurt(float value, Character? creator, bool isInit = false, object? data = null)
    {
        mHPHurt.set(value, isInit);
        creator?.getAttribute()?.setHPHit(value);
    }

    public float getHPHit(bool isInit = false) => mHPHit.get(isInit);
    public void setHPHit(float value, bool isInit = false, object? data = null) => mHPHit.set(value, isInit);
    public float getHPDelta(bool isInit = false) => mHPDelta.get(isInit);

    public virtual bool setHPDelta(float value, Character? creator, bool isInit = false)
    {
        mHPDelta.set(value, isInit);
        return true;
    }

    /// <summary>Radius and angle; the third number is always 0.</summary>
    public Vector3 getAttackRange(bool isInit = false) => new(mAttackRange.get(isInit), 0);
    public void setAttackRange(float r, float deg, float h, bool isInit = false) => mAttackRange.set(new(r, deg), isInit);
    public Vector2 getSize(bool isInit = false) => mSize.get(isInit);
    public void setSize(float r, float h, bool isInit = false) => mSize.set(new(r, h), isInit);
    public float getTalkDistance(bool isInit = false) => mTalkDistance.get(isInit);
    public void setTalkDistance(float val, bool isInit = false) => mTalkDistance.set(val, isInit);
    public bool isSelect(bool isInit = false) => mIsSelect.get(isInit);
    public void setSelect(bool val, bool isInit = false) => mIsSelect.set(val, isInit);

    public override void free()
    {
        mIsStatic = false;
        base.free();
    }

    protected override void onChanageFun(PropertyBase p)
    {
        if (mCharacter == null) return;

        mCharacter.onMessage(MessageManager.MSG_CharacterProperty, p);
        LogManager.write($"CharacterAttribute: {getName()} {p.getId()}");
    }
}

/// <summary>One character at one level.</summary>
public sealed class DataCharacterLevel(uint id, uint lv) : Data(calculateID(id, (int)lv))
{
    Vector2 mAttackRange = new(1, 0);

    public uint getCharacterId() => id;
    public uint getLevel() => lv;
    public Vector2 getAttackRange() => mAttackRange;
    public void setAttackRange(float x, float y) => mAttackRange = new(x, y);
}
