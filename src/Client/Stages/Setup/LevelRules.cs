namespace Dizi;

/// <summary>The values for an enemy army. The rows of stages and special levels can be converted to this type.</summary>
public sealed record LevelRules(IEnumerable<string> Formation, int CityLevel, float DifficultyNum, float HeroHp, float HeroAtk)
{
    public static implicit operator LevelRules(CLevel row) =>
        new(row.Formation ?? [], row.CityLevel, row.DifficultyNum, row.HeroHp, row.HeroAtk);

    public static implicit operator LevelRules(CLevelSpecialCustom row) =>
        new(row.Formation ?? [], row.CityLevel, row.DifficultyNum, row.HeroHp, row.HeroAtk);
}
