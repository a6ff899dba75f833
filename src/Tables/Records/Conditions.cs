using System.Diagnostics.CodeAnalysis;

namespace Cfg.Cm;

/// <summary>Names for "op" in a single condition. Neither the shipped tables nor the game use them.</summary>
public static class CompareOperation
{
    public const string GE = "ge";
    public const string LE = "le";
    public const string EQ = "eq";
    public const string NE = "ne";
    public const string GT = "gt";
    public const string LT = "lt";
}

/// <summary>A condition for a value without an id.</summary>
public sealed partial class CValTypOp_iss
{
    [return: NotNullIfNotNull(nameof(source))]
    public static implicit operator CValTypOp_iss?(CValTypOpId_issi? source) =>
        source == null ? null : new() { Op = source.Op, Typ = source.Typ, Val = source.Val };
}

/// <summary>A condition such as "building 3 has at least level 2".</summary>
public sealed partial class CValTypOpId_issi
{
    [return: NotNullIfNotNull(nameof(source))]
    public static implicit operator CValTypOpId_issi?(CValTypOp_iss? source) =>
        source == null ? null : new() { Op = source.Op, Typ = source.Typ, Val = source.Val };
}

/// <summary>Conditions without ids, joined by <see cref="Op"/>.</summary>
public sealed partial class COpArgs_siss
{
    [return: NotNullIfNotNull(nameof(source))]
    public static implicit operator COpArgs_siss?(COpArgs_sissi? source) =>
        source == null ? null : new() { Op = source.Op, Args = [.. source.Args] };
}

/// <summary>Conditions joined by <see cref="Op"/>.</summary>
public sealed partial class COpArgs_sissi
{
    [return: NotNullIfNotNull(nameof(source))]
    public static implicit operator COpArgs_sissi?(COpArgs_siss? source) =>
        source == null ? null : new() { Op = source.Op, Args = [.. source.Args] };

    [return: NotNullIfNotNull(nameof(source))]
    public static implicit operator COpArgs_sissi?(CTypOpLvlId_ssii? source) =>
        source == null ? null : new() { Op = "and", Args = [new() { Op = source.Op, Typ = source.Typ, Id = source.Id, Val = source.Lvl }] };
}
