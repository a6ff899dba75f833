namespace Logic;

[Later("Shop")]
public sealed class AdShopMgr : SessionIns<AdShopMgr>
{
    public static bool SkipADByGM;
}
