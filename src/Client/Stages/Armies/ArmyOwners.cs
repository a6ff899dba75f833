namespace Dizi;

/// <summary>The owner of an army: what must be known of him to make its units.</summary>
public interface IPlayerArmyData
{
    HeroData? GetHeroById(long heroId);

    /// <summary>The level at which the owner's soldiers fight.</summary>
    int GetPlayerCityLevel();

    bool IsFromSelf() => false;
    bool IsFromLevel() => false;
}

public sealed class PlayerArmyData : IPlayerArmyData
{
    public static PlayerArmyData SelfPlayer { get; } = new();

    public HeroData? GetHeroById(long heroId) => HeroGameData.I.GetHeroById(heroId);
    public int GetPlayerCityLevel() => LPlayer.I.GetMainCityLevel();
    public bool IsFromSelf() => true;
}

/// <summary>Another player, whose defence is fought in the arena.</summary>
public sealed class PlayerImageArmyData(IReadOnlyDictionary<long, DefenseCampHeroInfo>? heroInfoMap, int cityLevel) : IPlayerArmyData
{
    readonly Dictionary<long, HeroData> heroes = heroInfoMap?.ToDictionary(hero => hero.Key, hero => new HeroData(hero.Value, hero.Key))
        ?? [];

    public HeroData? GetHeroById(long heroId) => heroes.GetValueOrDefault(heroId);
    public int GetPlayerCityLevel() => cityLevel;
}
