namespace Logic;

/// <summary>Distinguishes types of marches.</summary>
public static class ConfigTroopMarch
{
    /// <summary>Whether a march of this type leads home.</summary>
    public static bool IsMarchingReturn(int marchTypeId) => marchTypeId is 13211002 or 13211013 or 13211015 or 13211016;
}
