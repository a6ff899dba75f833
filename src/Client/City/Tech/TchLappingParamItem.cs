namespace UI;

/// <summary>One condition on heroes of a lapping task.</summary>
public sealed class TchLappingParamItem
{
    /// <summary><see cref="HeroCondition.Named"/> or <see cref="HeroCondition.OfKind"/>.</summary>
    public int type;

    /// <summary>The soldiers that the hero leads; 0 for any.</summary>
    public int soldierType;

    /// <summary>The fewest stars that the hero may have.</summary>
    public int star;

    /// <summary>The heroes that the condition names: their ids are the keys.</summary>
    public Dictionary<int, int> solders = [];
}
