/*
 * Holds the settings for watching a character's property and keeps track of which characters pass.
 * The caller first names the character with setCharacter, which hands it to the character
 * conditions, and then calls checkConditions, which records the result for that character and
 * gives the trigger's answer. The recorded ids stay between checks, so that several characters can
 * be checked one after another and still be counted together.
 */
namespace GameEngine;

public sealed class TriggerCharacterInfo : TriggerInfo
{
    public uint dogId, dataId;
    public int propertyId;
}

/// <summary>
/// Watches one property of characters. If a count is set, the trigger is active while at least that many of them meet the conditions.
/// </summary>
public sealed class TriggerCharacter(ulong id) : Trigger(id, TriggerCharacterFactory.FACTORY_TYPE_NAME)
{
    /// <summary>
    /// Ids of the characters that passed when they were last checked. As this is a set, checking
    /// the same character twice counts once.
    /// </summary>
    readonly HashSet<ulong> passingCharacters = [];
    Character? character;
    CharacterRelation relation;
    uint dogId, dataId;
    int propertyId = -1;
    int count;
    bool allowOther;

    public Character? getCharacter() => character;

    public void setCharacter(Character? character)
    {
        this.character = character;
        // Reaches the conditions that are in the list at this moment. Null is passed on as well.
        foreach (var condition in mConditions)
            if (condition.getType() == ConditionType.CT_Character) condition.setCharacter(character);
    }

    public void setCount(int count) => this.count = count;

    /// <summary>Whether the trigger also reacts to characters other than its own object.</summary>
    public bool isAllowOther() => allowOther;
    public void setAllowOther(bool allow) => allowOther = allow;
    public CharacterRelation getRelation() => relation;
    public void setRelation(CharacterRelation relation) => this.relation = relation;
    public uint getDogId() => dogId;
    public void setDogId(uint dogId) => this.dogId = dogId;
    public uint getDataId() => dataId;
    public void setDataId(uint dataId) => this.dataId = dataId;
    public int getPropertyId() => propertyId;
    public void setPropertyId(int propertyId) => this.propertyId = propertyId;

    public override bool checkConditions()
    {
        bool passes = base.checkConditions();
        // Without a character there is no id to record, so the plain result is returned even if a
        // count is set.
        if (character == null) return passes;

        if (passes)
            passingCharacters.Add(character.getId());
        else
            passingCharacters.Remove(character.getId());
        // With a count of 2, the first passing character gives false (1 of 2) and a second one
        // gives true. If the first then fails, its id is removed and the result is false again.
        // With three passing, one failing still leaves true, so the result can differ from that of
        // the current character.
        return count == 0 ? passes : passingCharacters.Count >= count;
    }

    public override void fromInfo(TriggerInfo info)
    {
        base.fromInfo(info);
        var own = (TriggerCharacterInfo)info;
        dogId = own.dogId;
        dataId = own.dataId;
        propertyId = own.propertyId;
    }

    public override void toInfo(TriggerInfo info)
    {
        base.toInfo(info);
        var own = (TriggerCharacterInfo)info;
        own.dogId = dogId;
        own.dataId = dataId;
        own.propertyId = propertyId;
    }

    public override void clear()
    {
        base.clear();
        character = null;
    }
}

public sealed class TriggerCharacterFactory() : Factory(FACTORY_TYPE_NAME, id => new TriggerCharacter(id))
{
    public const string FACTORY_TYPE_NAME = "Character";
}
