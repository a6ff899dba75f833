namespace UI;

/// <summary>One condition on heroes of a lapping task.</summary>
public sealed class TchLappingParamItem
{
    public int type, soldierType, star;

    /// <summary>The keys are the ids of heroes.</summary>
    public Dictionary<int, int> solders = [];
}
