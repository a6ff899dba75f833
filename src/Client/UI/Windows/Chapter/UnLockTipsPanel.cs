using Game.Map.MapLand;

namespace UI;

/// <summary>A locked land of the field.</summary>
public sealed class UnLockInfo : UIData
{
    public Vector3 pos;
    public int landId;
    public MapLandType landType;
}

[Later("Board")]
public sealed class UnLockTipsPanel : UIBase
{
    public override string assetPath => "UnLockTipsPanel/UnLockTips";
    public override WindowTraits Traits => WindowTraits.StaysUp | WindowTraits.LetsNewsPass;
}
