using Game.Level;

namespace Game.Data;

/// <summary>Where the heroes stand in the merge field. Here a hero's id is that of its row.</summary>
public sealed class FightHeroData : SessionIns<FightHeroData>
{
    static readonly int[] fixedHeroes = [101, 102, 103, 301];

    readonly Dictionary<int, TestHeroData> fightHeroData = [];
    Dictionary<int, List<CR8HeroAttribute>>? heroAttributeData;

    /// <summary>Everybody who has a place. Those of the line-ups get theirs when they are first asked for.</summary>
    public IReadOnlyDictionary<int, TestHeroData> GetFightHeroData()
    {
        if (Q5R8Config.I.IsUseFightHeroData)
        {
            foreach (int id in fixedHeroes) Add(new() { heroId = id });
            return fightHeroData;
        }

        var wanted = LineUpGameData.I.HeroesInField().ToDictionary(hero => hero.ModelId);
        var gone = fightHeroData.Values.Where(place => !place.isTrying && !wanted.ContainsKey(place.heroId)).ToList();
        foreach (var place in gone) fightHeroData.Remove(place.heroId);

        foreach (var hero in wanted.Values) Add(new() { heroId = hero.ModelId, heroServerId = hero.HeroId });
        return fightHeroData;
    }

    /// <summary>Where a slot spawns; zero for one that the field lacks.</summary>
    public Vector3 InitBornPos(int pos)
    {
        var points = MapManager.I.MapInfo_.Alive?.heroBornPoss ?? [];
        return pos >= 0 && pos < points.Length ? points[pos].Position : Vector3.Zero;
    }

    /// <summary>Called when the player has moved a hero: it comes back to where it was put last.</summary>
    public void UpdateBornPos(int heroId, Vector3 place) => Find(heroId)?.bornPos = place;

    public Vector3 GetHeroBornPos(int heroId) => Find(heroId)?.bornPos ?? Vector3.Zero;

    public int GetHeroLevel(int heroId) => Owned(heroId)?.Level ?? 0;

    public int GetHeroQuality(int heroId) => Owned(heroId)?.Quality ?? 1;

    public int GetHeroStar(int heroId) => Owned(heroId)?.Star ?? 0;

    public Dictionary<int, List<CR8HeroAttribute>> GetAttributeData() => heroAttributeData ??=
        CH<CR8HeroAttribute>.RawList().GroupBy(row => row.HeroAttribute).ToDictionary(group => group.Key, group => group.ToList());

    /// <summary>The row's place in its group counts, not its level; the last one serves all higher levels.</summary>
    public CR8HeroAttribute? GetHeroAttrData(int attrId, int level) =>
        GetAttributeData().TryGetValue(attrId, out var rows) ? rows[Math.Clamp(level, 1, rows.Count) - 1] : null;

    /// <summary>Adds a hero who isn't the player's, in the first place that is free.</summary>
    public void AddHeroTry(TestHeroData guest)
    {
        guest.isTrying = true;
        Add(guest);
    }

    public bool IsGuest(int heroId) => fightHeroData.GetValueOrDefault(heroId) is { isTrying: true };

    public void RemoveHeroTry(int heroId)
    {
        if (!IsGuest(heroId)) return;

        GameLevelManager.I.Hero?.RemoveHeroTry(heroId);
        RemoveGuest(heroId);
    }

    public void RemoveGuest(int heroId)
    {
        if (IsGuest(heroId)) fightHeroData.Remove(heroId);
    }

    /// <summary>Called when a visit begins or ends. Everybody gets his first place again.</summary>
    public void Clear() => fightHeroData.Clear();

    void Add(TestHeroData hero)
    {
        if (fightHeroData.ContainsKey(hero.heroId)) return;

        hero.pit = 0;
        while (fightHeroData.Values.Any(other => other.pit == hero.pit)) hero.pit++;
        hero.bornPos = InitBornPos(hero.pit);
        fightHeroData[hero.heroId] = hero;
    }

    HeroData? Owned(int heroId) => HeroGameData.I.GetHeroById(Find(heroId)?.heroServerId ?? 0);

    TestHeroData? Find(int heroId) => fightHeroData.GetValueOrDefault(heroId) ?? GetFightHeroData().GetValueOrDefault(heroId);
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
