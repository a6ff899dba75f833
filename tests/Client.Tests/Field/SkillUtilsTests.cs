using Game.Fight.Skill;
using Game.Sprite.Fight;

namespace Client.Tests;

public sealed class SkillUtilsTests
{
    const int Coupon = 990001;

    /// <summary>The skill has level 2 and belongs to a soldier of level 10. Its category has the same number as its quality.</summary>
    [Theory]
    [InlineData(1, "#56B341 #47CF57", "frame 37007, tag 37003, type 27004", 12)]
    [InlineData(2, "#386FAD #4095FF", "frame 37005, tag 37001, type 27002", 14)]
    [InlineData(3, "#7D17E1 #CD54FF", "frame 37008, tag 37004, type 27003", 16)]
    [InlineData(4, "#C87838 #E7751A", "frame 37006, tag 37002, type 27001", 22)]
    [InlineData(5, "#386FAD #386FAD", "frame -1, tag -1, type -1", 10)]
    public void The_colours_and_level_bonus_of_a_skill_follow_its_quality(int quality, string colors, string keys, int raised) => Play(() =>
    {
        var skill = new CR8Skill { Id = 1, Quality = quality, Category = quality };
        Assert.Equal(
            colors.Split(' ').Select(Color.Parse), [SkillUtils.GetSkillQualityColor(skill), SkillUtils.GetSkillBorderQualityColor(skill)]);
        Assert.Equal(keys, $"frame {SkillUtils.GetSkillEquipingBorderDispKey(skill)}, tag {SkillUtils.GetSkillEquipingTagDispKey(skill)}, "
            + $"type {SkillUtils.GetDisplayKeyBySkill(skill)}");
        Assert.Equal(raised, SkillUtils.CalcSkillUpSoldierLevel(skill, 2, 10, isNeedSoldierUpLevel: true));

        int castle = FightManager.I.TrainLevel;
        Assert.InRange(castle, 1, 100);
        Assert.Equal(castle + Math.Min(castle, raised - 10), SkillUtils.CalcSkillUpSoldierLevel(skill, 2, 10, isNeedSoldierUpLevel: false));
    });

    /// <summary>The upgrade costs two coupons and 500 gold.</summary>
    [Theory]
    [InlineData(499, 2, "ERRCODE_assetcountcoin", 1)]
    [InlineData(500, 1, "Map_Teleport_Noitem", 3)]
    [InlineData(500, 2, "", 0)]
    public void A_skill_upgrade_names_the_missing_resource_and_its_price_in_diamonds(
        int gold, int coupons, string missing, int diamonds) => Play(() =>
    {
        Goods.Own(Goods.Of("item", Coupon, coupons));
        CurrencyGameData.I.TotalGold = gold;
        var skill = new CR8Skill
        {
            UpgradeCost = [new() { Typ = "item", Id = Coupon, Val = 2 }, new() { Typ = "vm", Id = Goods.Gold, Val = 500 }],
        };

        Assert.Equal(missing == "", SkillUtils.CanUpgradeSkill(skill, out string told));
        Assert.Equal(missing == "" ? "" : LocalizationMgr.GetUIString(missing), told);
        Assert.Equal(diamonds, SkillUtils.GetSkillUpgradeDiamondCount(500 - gold, 2 - coupons, Coupon));
    });

    static void Play(Action test) => Stage.Run(() =>
    {
        using var field = new FieldStage(rows: [
            new CR8Switch { Id = SwitchConfig.SKILL_ENHANCE_SOLDIER_LEVEL, Status = ["All"] },
            new CItem { Id = Coupon, Value = 2.5f }]);
        test();
    });
}
