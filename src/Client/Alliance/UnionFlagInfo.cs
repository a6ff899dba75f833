namespace Logic;

/// <summary>An alliance's flag, as places in the flag tables.</summary>
public sealed class UnionFlagInfo
{
    public int Shading, Background, Pattern, PatternColor;
    public bool isSelect;
}
