namespace UI;

/// <summary>Types of ways to get more. The value is the display key of the picture.</summary>
public enum UIComplementPopItemEnum
{
    Alliance = 164001, WatchAD, Shop, Gift, Pve, OpenBox, Rally, MonthCard, PermanentCard, Tech, AllianceShop, AllianceMobilization,
    Collect, HeroRecruit, ItemCompose, AllianceDonate, GrowthCard, HookReward, ChapterFight, HeroBagExpand, UseExpItem, VipGift1,
    VipGift2, ArenaShop, EraGift, KingTreasure, KingLord, KingPower, BossAtelierTest, DragonNestGuard, ArenaSeasonReward, VipGift3,
    VipShop, WorldTrend, LuckyWheel,
}
