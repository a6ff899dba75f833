namespace UI;

/// <summary>A condition for the heroes of a refinement task.</summary>
public sealed class TchLappingParamItem
{
    /// <summary><see cref="HeroCondition.Named"/> or <see cref="HeroCondition.OfKind"/>.</summary>
    public int type;

    /// <summary>Type of soldier that the hero must lead; 0 for any. Ignored if the condition names heroes.</summary>
    public int soldierType;

    /// <summary>Minimum number of stars.</summary>
    public int star;

    /// <summary>The heroes that the condition names: their row ids are the keys.</summary>
    public Dictionary<int, int> solders = [];
}
