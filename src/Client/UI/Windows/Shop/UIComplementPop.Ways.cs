using Way = UI.UIComplementPopItemEnum;

namespace UI;

public sealed partial class UIComplementPop
{
    public static string NameKeyOf(Way way) => way switch
    {
        Way.Alliance or Way.AllianceShop => "Union_Store_Title",
        Way.WatchAD => "Quick_Access_ByAD",
        Way.Shop => "Quick_Access_ByGems",
        Way.Gift => "Quick_Access_ByGift",
        Way.Pve => "Quick_Access_ByMon",
        Way.Rally => "Quick_Access_Rally",
        Way.MonthCard => "Gift_monthcard_desc_104003",
        Way.PermanentCard => "Gift_monthcard_desc_104004",
        Way.Tech => "Troop_Add_upgradeTech",
        Way.AllianceMobilization => "Alliance_Challenge_Tips_Title",
        Way.Collect => "Searching_Title_Gather",
        Way.HeroRecruit => "Hero_Recruit_Btn",
        Way.ItemCompose => "Quest_Name_MergeSoldier",
        Way.AllianceDonate => "Union_Tech_Title_CAP",
        Way.GrowthCard => "Gift_base_charge_name_115001",
        Way.HookReward => "Era_task_idle_short",
        Way.ChapterFight => "Era_task_stage_short",
        Way.HeroBagExpand => "Hero_Backpack_Tips",
        Way.VipGift1 => "Have_Tips5",
        Way.VipGift2 => "Have_Tips7",
        Way.ArenaShop => "Arena_Store",
        Way.EraGift => "Era_gifts",
        Way.KingTreasure => "Have_Tips2",
        Way.KingLord => "Event_commander",
        Way.KingPower => "Event_stage_ranking",
        Way.BossAtelierTest => "Call_Boss_Atelier_Test_Name",
        Way.DragonNestGuard => "Nest_Guard_text_1",
        Way.ArenaSeasonReward => "Have_Tips12",
        Way.VipGift3 => "Have_Tips6",
        Way.VipShop => "Vip_store_btn",
        Way.WorldTrend => "City_Era",
        Way.LuckyWheel => "Event_wheel",
        _ => "ChapterQuest_Text6",
    };
}
