using static GameEngine.SearchAreaType;

namespace GameEngine;

public enum DamageType { DT_None, DT_Attack, DT_Skill, DT_Buff, DT_Projectile }

/// <summary>What one character deals: an area that says whom it reaches, and the rules that do the work.</summary>
public class Damage : AllocatedObject
{
    readonly List<DamageRule> mRules = [];
    readonly List<Actor> mCharacterList = [];
    Actor? mCreator;
    DamageType mType;
    SearchAreaType mAreaType;
    Vector3 mArea, mAreaOffset, mAreaRotate;
    int mRandCharacterCount, mRandRuleCount;

    public Damage() { }

    public Damage(Actor creator) => (mCreator, mType) = (creator, DamageType.DT_Attack);

    public Actor? getCreator() => mCreator;
    public void setCreator(Actor? creator) => mCreator = creator;
    public DamageType getType() => mType;
    public List<DamageRule> getRuleList() => mRules;
    public void setRandCharacterCount(int count) => mRandCharacterCount = count;
    public int getRandRuleCount() => mRandRuleCount;
    public void setRandRuleCount(int count) => mRandRuleCount = count;
    public SearchAreaType getAreaType() => mAreaType;
    public void setAreaType(SearchAreaType type) => mAreaType = type;

    /// <summary>For a point, x is the radius; 0 is without limit.</summary>
    public Vector3 getArea() => mArea;
    public void setArea(float x, float y, float z) => mArea = new(x, y, z);
    public void setAreaPlace(Vector3 offset, Vector3 rotate) => (mAreaOffset, mAreaRotate) = (offset, rotate);

    /// <summary>Those that the last search found.</summary>
    public List<Actor> getCharacterList() => mCharacterList;

    public DamageRule? createRule(DamageRuleType type)
    {
        if (DamageRuleManager.getSingletonPtr().createRule(type) is not { } rule) return null;

        rule.setParent(this);
        mRules.Add(rule);
        return rule;
    }

    /// <summary>Starts every rule on its own timer.</summary>
    public void excute()
    {
        excuteImpl();
        for (int i = 0; i < mRules.Count; i++) mRules[i].calc();
    }

    public void pause(bool paused)
    {
        foreach (var rule in mRules) rule.pause(paused);
    }

    /// <summary>Whom the damage reaches. A group other than 0 limits the NPCs among them.</summary>
    public List<Actor> processArea(CharacterRelation relation, byte grp)
    {
        mCharacterList.Clear();
        if (mCreator == null) return mCharacterList;

        if (relation == CharacterRelation.CR_Myself)
            take(mCreator, grp: 0);
        else if (relation == CharacterRelation.CR_Enemy && mCreator.getTarget()?.getFirstCharacter() is { } enemy)
            take(enemy, grp);
        else
            searchArea(mCreator, relation, grp);
        return mCharacterList;
    }

    public override void free()
    {
        mCharacterList.Clear();
        PoolUtil.giveBackAll(mRules);
        (mCreator, mAreaType, mRandCharacterCount, mRandRuleCount) = (null, SA_None, 0, 0);
        mArea = mAreaOffset = mAreaRotate = Vector3.Zero;
        base.free();
    }

    protected virtual void excuteImpl() { }

    void searchArea(Actor creator, CharacterRelation relation, byte grp)
    {
        if (mAreaType == SA_Point)
            searchTargets(creator, relation, grp);
        else if (mAreaType is SA_Fan or SA_Rect or SA_Chain)
            mCharacterList.AddRange(CharacterManager.getSingletonPtr().getCharacterList(
                creator, relation, mAreaType, mArea, mAreaOffset, mAreaRotate, mRandCharacterCount, grp, includeDie: true));

        DamageManager.getSingletonPtr().getCharactersInAreaFunc()?.Invoke(this);
    }

    void searchTargets(Actor creator, CharacterRelation relation, byte grp)
    {
        if (creator.getTarget() is not { } target)
        {
            Exception.GE_EXCEPT(ExceptionCodes.ERR_INTERNAL_ERROR, "Target is invalid.", "Damage::processArea");
            return;
        }

        foreach (var character in target.getCharacterList())
        {
            bool inReach = mArea.X == 0 || Vector3.DistanceSquared(character.getPosition(), creator.getPosition()) <= mArea.X * mArea.X;
            if (inReach && creator.getRelation(character) == relation) take(character, grp);
        }
    }

    void take(Actor actor, byte grp)
    {
        if (actor is not Npc npc || npc.getAttribute() is NpcAttribute attribute && (grp == 0 || attribute.getGroup() == grp))
            mCharacterList.Add(actor);
    }
}
