namespace GameEngine;

/// <summary>The standard properties of a character.</summary>
public partial class CharacterAttribute : Attribute
{
    readonly Property<string> name;
    readonly Property<uint> maxHP, hp;
    readonly Property<uint> maxMP, mp;
    readonly Property<uint> maxAP, ap;
    readonly Property<uint> maxEXP, exp;
    readonly Property<float> maxEP, ep;
    readonly Property<float> hpHurt, hpHit, hpDelta;
    readonly Property<Vector2> attackRange;
    readonly Property<Vector2> size;
    readonly Property<float> talkDistance;
    readonly Property<bool> select;
    Character? character;
    uint dogId;
    bool immobile;

    public CharacterAttribute(Data? data) : base(data)
    {
        silent(ID_Level, "Level", 0u);
        name = silent(ID_Name, "Name", "");
        maxHP = notifying(ID_MaxHP, "MaxHP", uint.MaxValue);
        hp = notifying(ID_HP, "HP", 1u, setHP, getHP, isRecover: false);
        maxMP = notifying(ID_MaxMP, "MaxMP", uint.MaxValue);
        mp = notifying(ID_MP, "MP", 0u, setMP, getMP, isRecover: false);
        maxAP = notifying(ID_MaxAP, "MaxAP", uint.MaxValue);
        ap = notifying(ID_AP, "AP", 0u);
        maxEP = notifying(ID_MaxEP, "MaxEP", (float)uint.MaxValue);
        ep = notifying(ID_EP, "EP", 0f);
        maxEXP = notifying(ID_MaxEXP, "MaxEXP", uint.MaxValue);
        exp = notifying(ID_EXP, "EXP", 0u);
        silent(ID_ActiveRange, "ActiveRange", new Vector2(10, 360));
        silent(ID_TrackRange, "TrackRange", new Vector2(0, 5));
        attackRange = silent(ID_AttackRange, "AttackRange", new Vector2(1, 0));
        size = notifying(ID_Size, "Size", new Vector2(-1, -1));
        silent(ID_FollowRange, "FollowRange", new Vector2(1, 10));
        talkDistance = silent(ID_TalkDistance, "TalkDistance", 2f);
        hpHurt = notifying(ID_HPHurt, "HPHurt", 0f);
        hpHit = notifying(ID_HPHit, "HPHit", 0f);
        hpDelta = notifying(ID_HPDelta, "HPDelta", 0f);
        select = notifying(ID_Select, "Select", true);
    }

    public Character? getCharacter() => character;
    public void setCharacter(Character? character) => this.character = character;

    /// <summary>A second id, by which triggers refer to the character.</summary>
    public uint getDogId() => dogId;
    public void setDogId(uint id) => dogId = id;

    /// <summary>A static NPC doesn't turn towards other objects.</summary>
    public bool isStatic() => immobile;
    public void setStatic(bool value) => immobile = value;

    public string getName(bool isInit = false) => name.get(isInit);
    public virtual void setName(string name, bool isInit = false) => this.name.set(name, isInit);

    public uint getMaxHP(bool isInit = false) => maxHP.get(isInit);
    public void setMaxHP(uint val, bool isInit = false) => maxHP.set(val, isInit);
    public uint getHP(bool isInit = false) => hp.get(isInit);

    /// <summary>Limits the value to the maximum. At 0, the character dies.</summary>
    public virtual bool setHP(uint val, bool isInit = false, object? data = null)
    {
        val = Math.Min(val, getMaxHP());
        hp.set(val, isInit);
        if (val == 0) character?.die(0);
        return true;
    }

    public uint getMaxMP(bool isInit = false) => maxMP.get(isInit);
    public void setMaxMP(uint val, bool isInit = false) => maxMP.set(val, isInit);
    public uint getMP(bool isInit = false) => mp.get(isInit);

    public virtual bool setMP(uint val, bool isInit = false, object? data = null)
    {
        mp.set(Math.Min(val, getMaxMP()), isInit);
        return true;
    }

    public uint getMaxAP(bool isInit = false) => maxAP.get(isInit);
    public void setMaxAP(uint val, bool isInit = false) => maxAP.set(val, isInit);
    public uint getAP(bool isInit = false) => ap.get(isInit);
    public void setAP(uint val, bool isInit = false) => ap.set(Math.Min(val, getMaxAP()), isInit);

    public float getMaxEP(bool isInit = false) => maxEP.get(isInit);
    public void setMaxEP(float val, bool isInit = false) => maxEP.set(val, isInit);
    public float getEP(bool isInit = false) => ep.get(isInit);
    public virtual void setEP(float val, bool isInit = false) => ep.set(Math.Min(val, getMaxEP()), isInit);

    public uint getMaxEXP(bool isInit = false) => maxEXP.get(isInit);
    public void setMaxEXP(uint val, bool isInit = false) => maxEXP.set(val, isInit);
    public uint getEXP(bool isInit = false) => exp.get(isInit);
    public virtual void setEXP(uint val, bool isInit = false) => exp.set(val, isInit);

    public float getHPHurt(bool isInit = false) => hpHurt.get(isInit);

    /// <summary>Also stores the amount as the creator's hit.</summary>
    public void setHPHurt(float value, Character? creator, bool isInit = false, object? data = null)
    {
        hpHurt.set(value, isInit);
        creator?.getAttribute()?.setHPHit(value);
    }

    public float getHPHit(bool isInit = false) => hpHit.get(isInit);
    public void setHPHit(float value, bool isInit = false, object? data = null) => hpHit.set(value, isInit);
    public float getHPDelta(bool isInit = false) => hpDelta.get(isInit);

    public virtual bool setHPDelta(float value, Character? creator, bool isInit = false)
    {
        hpDelta.set(value, isInit);
        return true;
    }

    /// <summary>Radius and angle; the third number is always 0.</summary>
    public Vector3 getAttackRange(bool isInit = false) => new(attackRange.get(isInit), 0);
    public void setAttackRange(float r, float deg, float h, bool isInit = false) => attackRange.set(new(r, deg), isInit);
    public Vector2 getSize(bool isInit = false) => size.get(isInit);
    public void setSize(float r, float h, bool isInit = false) => size.set(new(r, h), isInit);
    public float getTalkDistance(bool isInit = false) => talkDistance.get(isInit);
    public void setTalkDistance(float val, bool isInit = false) => talkDistance.set(val, isInit);
    public bool isSelect(bool isInit = false) => select.get(isInit);
    public void setSelect(bool val, bool isInit = false) => select.set(val, isInit);

    public override void free()
    {
        immobile = false;
        base.free();
    }

    protected override void onChanageFun(PropertyBase p)
    {
        if (character == null) return;

        character.onMessage(MessageManager.MSG_CharacterProperty, p);
        LogManager.write($"CharacterAttribute: {getName()} {p.getId()}");
    }
}
