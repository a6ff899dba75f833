namespace Logic;

[Later("Shop")]
public sealed class AdShopMgr : Ins<AdShopMgr>
{
    public static bool SkipADByGM;
}
