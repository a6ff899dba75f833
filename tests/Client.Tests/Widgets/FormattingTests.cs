using static Client.Tests.Goods;

namespace Client.Tests;

public class FormattingTests
{
    [Theory]
    [InlineData(999, 2, "999")]
    [InlineData(5.25, 1, "5.3")]
    [InlineData(-5, 1, "-5.0")]
    [InlineData(1000, 1, "1K")]
    [InlineData(4600, 1, "4.6K")]
    [InlineData(1999, 0, "1K")]
    [InlineData(999_999, 1, "999.9K")]
    [InlineData(1_500_000, 2, "1.5M")]
    [InlineData(2.5e12, 1, "2500B")]
    public void From_a_thousand_on_amounts_are_cut_and_never_rounded_up(double amount, int precision, string expected) =>
        Assert.Equal(expected, UIStringUtils.ExchangeValue(amount, precision));

    [Theory]
    [InlineData(999, true, true, "00:00:01")]
    [InlineData(-1500, true, true, "00:00:00")]
    [InlineData(93_784_000, true, true, "1D:02:03:04")]
    [InlineData(93_784_000, false, true, "26:03:04")]
    [InlineData(93_784_000, false, false, "1563:04")]
    [InlineData(34_560_001_000, true, true, "400D:00:00:01")]
    public void A_countdown_rounds_its_seconds_up(long ms, bool useDay, bool useHour, string expected) =>
        Stage.Run(() => Assert.Equal(expected, UIHelper.GetFormatTime(ms, useDay, useHour: useHour)));

    [Theory]
    [InlineData(3_599_999, "59:59")]
    [InlineData(3_600_000, "01:00:00")]
    [InlineData(90_000_000, "25:00:00")]
    public void The_common_time_counts_on_in_hours_after_a_day(long ms, string expected) =>
        Assert.Equal(expected, UIStringUtils.CommonFormatTime(ms));

    [Theory]
    [InlineData("en", "01h00m05s", "01h", "2024/03/15")]
    [InlineData("cn", "01小时00分05秒", "01小时", "2024年03月15日")]
    public void Unit_words_follow_the_language(string language, string full, string round, string date) => Stage.Run(() =>
    {
        LocalizationMgr.CurrentLanguage = language;

        Assert.Equal(full, UIStringUtils.FormatDescTime(3605));
        Assert.Equal(round, UIStringUtils.FormatDescTime(3600));
        Assert.Equal(date, UIStringUtils.FormatTimestamp(1_710_493_507_000));
    });

    [Theory]
    [InlineData("ABCDE", 5, "ABC")]
    [InlineData("[smile]ab", 2, "[smile]")]
    [InlineData("a[b", 3, "a[b")]
    [InlineData("灯火同盟", 5, "灯火同")]
    [InlineData("a😀", 5, "a")]
    public void A_name_is_cut_between_characters(string name, float width, string expected)
    {
        bool cut = UIHelper.LimitStringWithDisplayLength(name, width, out string? limited);

        Assert.Equal((expected, expected != name), (limited, cut));
    }

    [Theory]
    [InlineData("a_", UIInputUtils.TooShort)]
    [InlineData("灯火同盟", UIInputUtils.Valid)]
    [InlineData("a b", UIInputUtils.Rejected)]
    [InlineData("abcdefg", UIInputUtils.TooLong)]
    public void The_length_of_a_name_is_checked_before_its_letters(string name, int expected) =>
        Assert.Equal(expected, UIInputUtils.CheckTextLegal(name, 3, 6, UIInputUtils.AllianceNameRegular));

    [Fact]
    public void Merging_rewards_doesnt_modify_the_given_ones()
    {
        cspb.TypIDVal[] given = [Of("item", 1, 2), Of("vm", 5, 10), Of("item", 1, 3), Of("hero_reward", 7, 2), Of("dragonexp", 3)];

        var merged = UIHelper.FormtRewards(given);

        Assert.Equal(["hero_reward 7 1", "hero_reward 7 1", "vm 5 10", "item 1 5"],
            merged.Select(reward => $"{reward.typ} {reward.ID} {reward.val}"));
        Assert.Equal(2, given[0].val);
    }

    [Fact]
    public void Every_weight_above_zero_can_be_drawn() => Stage.Run(() =>
        Assert.Equal([0, 2], Enumerable.Range(0, 200).Select(_ => UIHelper.RandomByWeight([3, 0, 1])).Distinct().Order()));
}
