namespace Logic;

/// <summary>An alliance's flag, as indices into the flag tables.</summary>
public sealed class UnionFlagInfo
{
    public int Shading, Background, Pattern, PatternColor;
    public bool isSelect;
}
