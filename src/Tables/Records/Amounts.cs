namespace Cfg.Cm;

/// <summary>
/// A value with a type. In costs and rewards, it is the amount of an asset, and <see cref="Typ"/> is one of <see cref="AssetType"/>.
/// </summary>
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
