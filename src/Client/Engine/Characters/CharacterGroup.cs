namespace GameEngine;

/// <summary>Characters of a level that are linked, by id. It dissolves when the last has left; who has left can't join again.</summary>
public sealed class CharacterGroup(LevelInstance inst, ulong id) : AllocatedObject
{
    readonly OrderedDictionary<ulong, bool> mCharacters = [];
    System.Action<CharacterGroup>? mFunc;

    public ulong getId() => id;

    /// <summary>Called just before the group dissolves.</summary>
    public void setFunc(System.Action<CharacterGroup>? func) => mFunc = func;

    /// <summary>The value is true for those that have left.</summary>
    public OrderedDictionary<ulong, bool> getCharacterList() => mCharacters;

    public void add(ulong characterId) => mCharacters.TryAdd(characterId, false);

    public void remove(ulong characterId)
    {
        if (mCharacters.ContainsKey(characterId)) mCharacters[characterId] = true;
        if (mCharacters.ContainsValue(false)) return;

        mFunc?.Invoke(this);
        inst.destroyGroup(id);
    }

    public override void destroy()
    {
        mCharacters.Clear();
        base.destroy();
    }
}
