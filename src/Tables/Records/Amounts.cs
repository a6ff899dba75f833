namespace Cfg.Cm;

/// <summary>An amount of an asset in a cost or reward. <see cref="Typ"/> is one of <see cref="AssetType"/>.</summary>
public sealed partial class CValTypId_isi
{
    public void Set(int id, string type, int value)
    {
        Id = id;
        Set(type, value);
    }

    public void Set(string type, int value)
    {
        Typ = type;
        Val = value;
    }
}

/// <summary>What a quest counts, and the number required to complete it.</summary>
public sealed partial class CValOpCatArg_isio
{
    public void Set(int category, CTypIds_sai? arg, int val, string op)
    {
        Cat = category;
        Arg = arg;
        Val = val;
        Op = op;
    }
}
