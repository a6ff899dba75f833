namespace UI;

/// <summary>The kinds of way. The number is the display key of its picture.</summary>
public enum UIComplementPopItemEnum
{
    Alliance = 164001, WatchAD, Shop, Gift, Pve, OpenBox, Rally, MonthCard, PermanentCard, Tech, AllianceShop, AllianceMobilization,
    Collect, HeroRecruit, ItemCompose, AllianceDonate, GrowthCard, HookReward, ChapterFight, HeroBagExpand, UseExpItem, VipGift1,
    VipGift2, ArenaShop, EraGift, KingTreasure, KingLord, KingPower, BossAtelierTest, DragonNestGuard, ArenaSeasonReward, VipGift3,
    VipShop, WorldTrend, LuckyWheel,
}
