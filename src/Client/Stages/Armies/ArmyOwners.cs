namespace Dizi;

/// <summary>Data of an army's owner that is needed to create its units.</summary>
public interface IPlayerArmyData
{
    HeroData? GetHeroById(long heroId);

    /// <summary>The city level, which determines the strength of the owner's soldiers.</summary>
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
