using Game.Level;
using Game.Map;

namespace Game.Data;

/// <summary>The heroes on the board of the home screen's level game. Here a hero's id is that of its row.</summary>
public sealed class FightHeroData : SessionIns<FightHeroData>
{
    static readonly int[] FixedHeroes = [101, 102, 103, 301];

    Dictionary<int, TestHeroData>? fightHeroData;
    Dictionary<int, List<CR8HeroAttribute>>? heroAttributeData;

    Dictionary<int, TestHeroData> Placed => fightHeroData ??= !Q5R8Config.I.IsUseFightHeroData
        ? []
        : FixedHeroes.Index().ToDictionary(hero => hero.Item, hero => Place(hero.Item, 0, hero.Index));

    /// <summary>All that are placed. If this hero isn't, the leaders of the line-ups are placed first.</summary>
    public Dictionary<int, TestHeroData> GetFightHeroData(int heroId)
    {
        if (Placed.ContainsKey(heroId) || Q5R8Config.I.IsUseFightHeroData) return Placed;

        foreach (var (slot, ownedId) in GameData.I.LineUpData.GetHeroInBattleTemp())
            if (GameData.I.HeroData.GetHeroById(ownedId) is { } hero)
                Placed.TryAdd(hero.ModelId, Place(hero.ModelId, ownedId, slot));
        return Placed;
    }

    /// <summary>Where a slot spawns; zero for one that the board lacks.</summary>
    public Vector3 InitBornPos(int pos) =>
        MapManager.I.MapInfo_.Alive?.heroBornPoss is { } points && pos >= 0 && pos < points.Length ? points[pos].Position : Vector3.Zero;

    public void UpdateBornPos(int heroId, float pos_x, float pos_y, float pos_z) => Find(heroId)?.bornPos = new(pos_x, pos_y, pos_z);

    public Vector3 GetHeroBornPos(int heroId) => Find(heroId)?.bornPos ?? Vector3.Zero;

    public int GetHeroLevel(int heroId) => Owned(heroId)?.Level ?? 0;

    public int GetHeroQuality(int heroId) => Owned(heroId)?.Quality ?? 1;

    public int GetHeroStar(int heroId) => Owned(heroId)?.Star ?? 0;

    public Dictionary<int, List<CR8HeroAttribute>> GetAttributeData() => heroAttributeData ??=
        CH<CR8HeroAttribute>.RawList().GroupBy(row => row.HeroAttribute).ToDictionary(group => group.Key, group => group.ToList());

    /// <summary>The row's place in its group counts, not its level; the last one serves all higher levels.</summary>
    public CR8HeroAttribute? GetHeroAttrData(int attrId, int level) =>
        GetAttributeData().TryGetValue(attrId, out var rows) ? rows[Math.Clamp(level, 1, rows.Count) - 1] : null;

    public void AddHeroTry(TestHeroData data1) => Placed.TryAdd(data1.heroId, data1);

    public void RemoveHeroTry(int heroId)
    {
        if (Placed.GetValueOrDefault(heroId) is not { isTrying: true }) return;

        GameLevelManager.I.Hero?.RemoveHeroTry(heroId);
        Placed.Remove(heroId);
    }

    TestHeroData Place(int rowId, long ownedId, int slot) =>
        new() { heroId = rowId, heroServerId = ownedId, pit = slot, bornPos = InitBornPos(slot) };

    TestHeroData? Find(int heroId) => GetFightHeroData(heroId).GetValueOrDefault(heroId);

    HeroData? Owned(int heroId) => GameData.I.HeroData.GetHeroById(Find(heroId)?.heroServerId ?? 0);
}

/// <summary>A hero's place on the board.</summary>
public sealed class TestHeroData
{
    /// <summary>Of the row.</summary>
    public int heroId;

    /// <summary>Of the owned hero; 0 for a fixed one.</summary>
    public long heroServerId;

    public Vector3 bornPos;

    /// <summary>The slot.</summary>
    public int pit;

    /// <summary>Only lent for a trial.</summary>
    public bool isTrying;
}
