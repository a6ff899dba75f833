namespace UI;

/// <summary>One condition on heroes of a lapping task.</summary>
public sealed class TchLappingParamItem
{
    public int type, soldierType, star;

    /// <summary>The heroes that the condition names: their ids are the keys.</summary>
    public Dictionary<int, int> solders = [];
}
