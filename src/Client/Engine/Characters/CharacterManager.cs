/*
 * Looks up players and NPCs. The manager keeps no list of its own: lookups by type or id read the
 * ObjectManager singleton, using the factory type names as keys. The searches by relation don't
 * read it, since they work only on the character passed in. getAlly and getEnemy call these
 * searches with a fixed relation, and Damage.searchArea uses the area search to fill its list.
 */
using static GameEngine.CharacterRelation;

namespace GameEngine;

public enum SearchStrategy { SS_Nearest, SS_Aggro, SS_Threat, SS_Custom }

/// <summary>
/// Finds players and NPCs. A search by relation finds at most the searching character. For damages, a game can add others through
/// <see cref="DamageManager.setCharactersInAreaFunc"/>.
/// </summary>
public sealed class CharacterManager : Singleton<CharacterManager>
{
    const string Players = PlayerFactory.FACTORY_TYPE_NAME;
    const string Npcs = NpcFactory.FACTORY_TYPE_NAME;

    public List<Actor> getPlayerList(bool includeVirtual = false) => allOf(Players);
    public List<Actor> getNpcList() => allOf(Npcs);
    public List<Actor> getCharacterList() => [.. getPlayerList(), .. getNpcList()];

    /// <summary>Returns the character with that id. If no type is given, players take precedence over NPCs.</summary>
    public Character? getCharacter(ulong id, string? type = null) => type switch
    {
        null or "" => getCharacter(id, Players) ?? getCharacter(id, Npcs),
        Players or Npcs => ObjectManager.getSingletonPtr().getObject(id, type) as Character,
        _ => null,
    };

    public List<Actor> getCharacterList(
        Actor c, CharacterRelation relation, SearchAreaType type, Vector3 val, Vector3 offset, Vector3 rotate, int randNum, byte npcGrp,
        bool includeDie)
    {
        // SA_Rect with CR_Myself gives a list of just c. SA_Point with CR_Myself, or SA_Rect with
        // CR_Enemy, gives an empty list, never null.
        bool hasArea = type is not (SearchAreaType.SA_None or SearchAreaType.SA_Point);
        return hasArea && relation == CR_Myself ? [c] : [];
    }

    public Character? getCharacter(
        Character c, SearchStrategy strategy, CharacterRelation relation, string? type, bool isInRange, byte npcGrp) =>
        relation == CR_Myself ? c : null;

    public Character? getAlly(Character c, SearchStrategy strategy, string? type, bool isInRange, byte npcGrp) =>
        getCharacter(c, strategy, CR_Ally, type, isInRange, npcGrp);

    public Character? getEnemy(Character c, SearchStrategy strategy, string? type, bool isInRange, byte npcGrp) =>
        getCharacter(c, strategy, CR_Enemy, type, isInRange, npcGrp);

    /// <summary>
    /// The two sizes become x and y of the search size, so (5, 60) is passed on as (5, 60, 0).
    /// </summary>
    public List<Actor> getEnemy(Character c, SearchAreaType type, Vector2 val, byte npcGrp) =>
        getCharacterList(c, CR_Enemy, type, new Vector3(val, 0), Vector3.Zero, Vector3.Zero, randNum: 0, npcGrp, includeDie: false);

    /// <summary>
    /// OfType skips objects that are not actors. The spread copies the rest, so a caller can change
    /// its list without touching the ObjectManager's collection.
    /// </summary>
    static List<Actor> allOf(string type) => [.. ObjectManager.getSingletonPtr().getObjectCollection(type).Values.OfType<Actor>()];
}
