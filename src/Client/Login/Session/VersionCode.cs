namespace Game.Utils;

/// <summary>A version such as 1.10.2. Parts that aren't numbers count as 0.</summary>
public sealed class VersionCode(string? version)
{
    readonly int[] codes = string.IsNullOrEmpty(version)
        ? []
        : [.. version.Split('.').Select(piece => int.TryParse(piece, out int code) ? code : 0)];

    /// <summary>Returns -1, 0 or 1. Only compares as many parts as both versions have: 1.2 equals 1.2.5.</summary>
    public int Compare(VersionCode info)
    {
        var orders = codes.Zip(info.codes, (own, other) => own.CompareTo(other));
        return orders.FirstOrDefault(order => order != 0);
    }

    public override string ToString() => string.Join('.', codes);
}
