namespace Logic;

/// <summary>An alliance's flag: the indices of the cloth, its colour, the sign, and the sign's colour.</summary>
public sealed class UnionFlagInfo
{
    public int Shading, Background, Pattern, PatternColor;
    public bool isSelect;
}
