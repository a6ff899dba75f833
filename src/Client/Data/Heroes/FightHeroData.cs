using Game.Level;

namespace Game.Data;

/// <summary>The heroes' places in the merge field. In this class, heroes are identified by their row ids.</summary>
public sealed partial class FightHeroData : SessionIns<FightHeroData>
{
    static readonly int[] fixedHeroes = [101, 102, 103, 301];

    readonly Dictionary<int, TestHeroData> fightHeroData = [];

    /// <summary>All heroes who have a place.</summary>
    public IReadOnlyDictionary<int, TestHeroData> GetFightHeroData() => fightHeroData;

    /// <summary>
    /// Assigns a place to each of the player's heroes in the field. Heroes who have left keep their place, and can return to it, until a
    /// new hero arrives.
    /// </summary>
    public void AssignSlots(List<HeroData> heroes)
    {
        if (heroes.TrueForAll(hero => fightHeroData.ContainsKey(hero.ModelId))) return;

        fightHeroData.RemoveWhere((id, place) => !place.isTrying && !heroes.Exists(hero => hero.ModelId == id));
        foreach (var hero in heroes) Add(new() { heroId = hero.ModelId, heroServerId = hero.HeroId });
    }

    /// <summary>The slot's spawn point; zero if there is none.</summary>
    public Vector3 InitBornPos(int pos)
    {
        var points = MapManager.I.MapInfo_.Alive?.heroBornPoss ?? [];
        return pos >= 0 && pos < points.Length ? points[pos].Position : Vector3.Zero;
    }

    /// <summary>Called when the player has moved a hero. Stores the position to which the hero returns.</summary>
    public void UpdateBornPos(int heroId, Vector3 place) => Find(heroId)?.bornPos = place;

    public Vector3 GetHeroBornPos(int heroId) => Find(heroId)?.bornPos ?? Vector3.Zero;

    public int GetHeroLevel(int heroId) => Owned(heroId)?.Level ?? 0;

    public int GetHeroQuality(int heroId) => Owned(heroId)?.Quality ?? 1;

    public int GetHeroStar(int heroId) => Owned(heroId)?.Star ?? 0;

    /// <summary>Adds a guest hero in the first free place.</summary>
    public void AddHeroTry(TestHeroData guest)
    {
        guest.isTrying = true;
        Add(guest);
    }

    public bool IsGuest(int heroId) => Find(heroId) is { isTrying: true };

    /// <summary>Removes a guest, also from the field.</summary>
    public void RemoveHeroTry(int heroId)
    {
        if (!IsGuest(heroId)) return;

        GameLevelManager.I.Hero?.RemoveHeroTry(heroId);
        RemoveGuest(heroId);
    }

    /// <summary>Frees the place of a guest who has left the field.</summary>
    public void RemoveGuest(int heroId)
    {
        if (IsGuest(heroId)) fightHeroData.Remove(heroId);
    }

    /// <summary>Called when a visit begins or ends.</summary>
    public void Clear()
    {
        fightHeroData.Clear();
        if (!Q5R8Config.I.IsUseFightHeroData) return;

        foreach (int id in fixedHeroes) Add(new() { heroId = id });
    }

    void Add(TestHeroData hero)
    {
        if (fightHeroData.ContainsKey(hero.heroId)) return;

        hero.pit = 0;
        while (fightHeroData.Values.Any(other => other.pit == hero.pit)) hero.pit++;
        hero.bornPos = InitBornPos(hero.pit);
        fightHeroData[hero.heroId] = hero;
    }

    TestHeroData? Find(int heroId) => fightHeroData.GetValueOrDefault(heroId);

    HeroData? Owned(int heroId) => HeroGameData.I.GetHeroById(Find(heroId)?.heroServerId ?? 0);
}

/// <summary>A hero's place in the merge field.</summary>
public sealed class TestHeroData
{
    /// <summary>The id of the row.</summary>
    public int heroId;

    /// <summary>The id of the owned hero; 0 for a guest.</summary>
    public long heroServerId;

    public Vector3 bornPos;

    /// <summary>The slot.</summary>
    public int pit;

    /// <summary>Whether the hero is only lent to the player.</summary>
    public bool isTrying;
}
