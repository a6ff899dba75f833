namespace GameEngine;

/// <summary>
/// A group of linked characters in a level, stored by id. Characters that have left can't rejoin. When the last one leaves, the group is
/// destroyed.
/// </summary>
public sealed class CharacterGroup(LevelInstance level, ulong id) : AllocatedObject
{
    readonly OrderedDictionary<ulong, bool> characters = [];
    System.Action<CharacterGroup>? func;

    public ulong getId() => id;

    /// <summary>Sets a callback that runs when the last member has left, just before the group is destroyed.</summary>
    public void setFunc(System.Action<CharacterGroup>? func) => this.func = func;

    /// <summary>All members by id. The value is true for those that have left.</summary>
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
