namespace UI;

[Later("Shop")]
public sealed class UIComplementPop : HistoricPopup
{
    public enum UIComplementPopItemEnum
    {
        AllianceShop = 164011, HeroRecruit = 164014, VipGift1 = 164022, VipGift2, ArenaShop, EraGift, KingTreasure, KingLord, KingPower,
        BossAtelierTest, DragonNestGuard, ArenaSeasonReward, VipGift3, VipShop, WorldTrend, LuckyWheel,
    }
}

[Later("Shop")]
public record ComplementPopData(UIComplementPop.UIComplementPopItemEnum popItemEnum, ShopBtnTypeEnum btnTypeEnum, Action click);
