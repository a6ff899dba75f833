/*
 * Links an actor to the rules that carry out its damage. excute starts the rules, and each rule,
 * when its timer fires, calls processArea on its parent to get its targets. The rules of one
 * damage share a single result list, which each search clears and refills. Objects are pooled:
 * createRule takes rules from the pool, and free hands them back and resets the state for the next
 * user.
 */
using static GameEngine.SearchAreaType;

namespace GameEngine;

public enum DamageType { DT_None, DT_Attack, DT_Skill, DT_Buff, DT_Projectile }

/// <summary>Damage dealt by an actor. Finds the targets, and has rules that change them.</summary>
public class Damage : AllocatedObject
{
    readonly List<DamageRule> rules = [];
    readonly List<Actor> characterList = [];
    Actor? creator;
    DamageType type;
    SearchAreaType areaType;
    Vector3 area, areaOffset, areaRotate;
    int randCharacterCount, randRuleCount;

    public Damage() { }

    public Damage(Actor creator)
    {
        this.creator = creator;
        type = DamageType.DT_Attack;
    }

    public Actor? getCreator() => creator;
    public void setCreator(Actor? creator) => this.creator = creator;
    public DamageType getType() => type;
    public void setType(DamageType type) => this.type = type;
    public List<DamageRule> getRuleList() => rules;
    public void setRandCharacterCount(int count) => randCharacterCount = count;
    public int getRandRuleCount() => randRuleCount;
    public void setRandRuleCount(int count) => randRuleCount = count;
    public SearchAreaType getAreaType() => areaType;
    public void setAreaType(SearchAreaType type) => areaType = type;

    /// <summary>Size of the area. For a point, x is the maximum distance of allies from the creator, or 0 for no limit.</summary>
    public Vector3 getArea() => area;
    public void setArea(float x, float y, float z) => area = new(x, y, z);

    public void setAreaPlace(Vector3 offset, Vector3 rotate)
    {
        areaOffset = offset;
        areaRotate = rotate;
    }

    /// <summary>The characters that the last search found.</summary>
    public List<Actor> getCharacterList() => characterList;

    public DamageRule? createRule(DamageRuleType type)
    {
        if (DamageRuleManager.getSingletonPtr().createRule(type) is not { } rule) return null;

        // The rule finds its creator through this parent, so it has to be set before the rule is
        // started.
        rule.setParent(this);
        rules.Add(rule);
        return rule;
    }

    /// <summary>Starts all rules.</summary>
    public void excute()
    {
        // Derived classes get their turn before any rule is started.
        excuteImpl();
        // A loop by index goes on if starting a rule adds another one to the list, where foreach
        // would throw.
        for (int i = 0; i < rules.Count; i++) rules[i].calc();
    }

    public void pause(bool paused)
    {
        foreach (var rule in rules) rule.pause(paused);
    }

    /// <summary>
    /// Returns the characters that the damage reaches. A group other than 0 excludes the NPCs of other groups, but never the creator.
    /// </summary>
    public List<Actor> processArea(CharacterRelation relation, byte grp)
    {
        // The last result is lost here, so a caller that runs code while looping over it needs a
        // copy, as DamageRule.tick makes with ToArray.
        characterList.Clear();
        if (creator == null) return characterList;

        // The order of the cases matters. The creator is taken with group 0, which turns the group
        // test off. For CR_Enemy, the first character of the current target is taken whatever the
        // area and distance, and the game's search callback doesn't run. Only without such a
        // character is the area searched.
        if (relation == CharacterRelation.CR_Myself)
            take(creator, grp: 0);
        else if (relation == CharacterRelation.CR_Enemy && creator.getTarget()?.getFirstCharacter() is { } enemy)
            take(enemy, grp);
        else
            searchArea(creator, relation, grp);
        return characterList;
    }

    public override void free()
    {
        characterList.Clear();
        // Must come before the creator is cleared: a rule's free calls stop, which reaches the
        // creator through this damage to destroy its link group.
        PoolUtil.returnAllToPool(rules);
        creator = null;
        type = DamageType.DT_None;
        areaType = SA_None;
        randCharacterCount = 0;
        randRuleCount = 0;
        area = areaOffset = areaRotate = Vector3.Zero;
        base.free();
    }

    protected virtual void excuteImpl() { }

    void searchArea(Actor creator, CharacterRelation relation, byte grp)
    {
        // SA_None and SA_Sphere add nothing here and leave the list to the callback below.
        if (areaType == SA_Point)
            searchTargets(creator, relation, grp);
        else if (areaType is SA_Fan or SA_Rect or SA_Chain)
        {
            characterList.AddRange(CharacterManager.getSingletonPtr().getCharacterList(
                creator, relation, areaType, area, areaOffset, areaRotate, randCharacterCount, grp, includeDie: true));
        }

        // Runs even if nothing was found. It works on the list that processArea returns, and what
        // it adds there doesn't pass the group test in take.
        DamageManager.getSingletonPtr().getCharactersInAreaFunc()?.Invoke(this);
    }

    void searchTargets(Actor creator, CharacterRelation relation, byte grp)
    {
        // A point search picks from the characters of the creator's target, so without a target
        // there is nothing to test.
        if (creator.getTarget() is not { } target)
        {
            Exception.GE_EXCEPT(ExceptionCodes.ERR_INTERNAL_ERROR, "Target is invalid.", "Damage::processArea");
            return;
        }

        foreach (var character in target.getCharacterList())
        {
            // Comparing squares saves a square root. With area.X = 5, a distance of 4 is in reach
            // (16 <= 25) and one of 6 is not (36 > 25).
            float squaredDistance = Vector3.DistanceSquared(character.getPosition(), creator.getPosition());
            bool inReach = area.X == 0 || squaredDistance <= area.X * area.X;
            if (inReach && creator.getRelation(character) == relation) take(character, grp);
        }
    }

    void take(Actor actor, byte grp)
    {
        // Only NPCs are filtered; players pass for any group. An NPC without an NpcAttribute is
        // left out even for group 0, and so even when it is the creator.
        if (actor is Npc npc)
        {
            if (npc.getAttribute() is not NpcAttribute attribute) return;
            if (grp != 0 && attribute.getGroup() != grp) return;
        }

        characterList.Add(actor);
    }
}
