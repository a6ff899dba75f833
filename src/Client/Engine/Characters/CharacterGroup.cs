namespace GameEngine;

/// <summary>
/// Characters of a level that are linked, by id. It dissolves when the last has left; nobody who has left can join again.
/// </summary>
public sealed class CharacterGroup(LevelInstance level, ulong id) : AllocatedObject
{
    readonly OrderedDictionary<ulong, bool> characters = [];
    System.Action<CharacterGroup>? func;

    public ulong getId() => id;

    /// <summary>Called just before the group dissolves.</summary>
    public void setFunc(System.Action<CharacterGroup>? func) => this.func = func;

    /// <summary>The value is true for those that have left.</summary>
    public OrderedDictionary<ulong, bool> getCharacterList() => characters;

    public void add(ulong characterId) => characters.TryAdd(characterId, false);

    public void remove(ulong characterId)
    {
        if (characters.ContainsKey(characterId)) characters[characterId] = true;
        if (characters.ContainsValue(false)) return;

        func?.Invoke(this);
        level.destroyGroup(id);
    }

    public override void destroy()
    {
        characters.Clear();
        base.destroy();
    }
}
