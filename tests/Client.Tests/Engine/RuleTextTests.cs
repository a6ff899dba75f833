using static GameEngine.Tests.TestEngine;

namespace GameEngine.Tests;

public sealed class RuleTextTests
{
    static bool Holds(string text) => ConditionManager.getSingletonPtr().isPass(Conditions(text), NewPlayer(0, 1, 10), null, null);

    [Theory]
    [InlineData("", true)]
    [InlineData("Gift2==1", true)]
    [InlineData("gift2!=1", false)]
    [InlineData("gift3>=10++gift3<=10++gift1<0.5", true)]
    [InlineData("gift1>0++gift2>0", false)]
    [InlineData("gift1>0++gift2>0||gift3>0", true)]
    [InlineData("gift2>0||gift1>0++gift1>0", true)] // "and" takes precedence
    [InlineData("||gift1>0", false)]
    [InlineData("gift3==5*", true)]
    [InlineData("gift3==3*", false)]
    [InlineData("gift1==5*", false)]
    [InlineData("gift2==0.1%gift3", true)]
    [InlineData("{12}gift2==1", true)]
    [InlineData("gift9==0", false)] // a property that the player doesn't have
    public void A_condition_tests_the_players_properties(string text, bool expected) => Run(() => Assert.Equal(expected, Holds(text)));

    [Theory]
    [InlineData("gift2=1", 1)]
    [InlineData("gift2==1||gift1>many", 11)]
    [InlineData("gift2==1++giftx>0", 11)]
    [InlineData("gift2==1++gift99999999999>0", 11)]
    [InlineData("nothing==0", 1)]
    public void A_broken_condition_reports_its_position_and_fails(string text, int place) => Run(() =>
    {
        Assert.False(Holds(text));
        Assert.Contains($"of row 7 is invalid at character {place},", Assert.Single(Stage.TakeErrors()));
    });

    [Fact]
    public void Very_long_conditions_are_evaluated_or_reported_in_a_short_line() => Run(() =>
    {
        Assert.True(Holds(string.Join("++", Enumerable.Repeat("gift2>0", 100_000))));
        Assert.False(Holds(new string('(', 500_000) + new string('{', 500_000)));
        Assert.True(Assert.Single(Stage.TakeErrors()).Length < 300);
    });

    [Fact]
    public void A_recycled_condition_doesnt_keep_its_or_operator() => Run(() =>
    {
        ConditionManager.getSingletonPtr().destroyCondition(Conditions("gift1>0||gift1>0")[1]);

        Assert.False(Holds("gift1>0"));
    });

    [Theory]
    [InlineData("5^2[1~10]", ValueType.VT_Range, new[] { 5f, 2, 1, 10 }, null)]
    [InlineData("7 8 9", ValueType.VT_Num, new[] { 7f, 8, 9 }, null)]
    [InlineData("20%[0~50]", ValueType.VT_Ratio, new[] { 20f, 0, 50 }, null)]
    [InlineData("sword", ValueType.VT_Num, new[] { 0f }, "sword")]
    public void A_rule_value_is_parsed_into_its_type_and_numbers(string text, ValueType kind, float[] expected, string? expectedSource)
    {
        List<float> numbers = [];
        string? source = null;

        Assert.Equal(kind, RuleSerializer._parseProperty(text, numbers, ref source));
        Assert.Equal(expected, numbers);
        Assert.Equal(expectedSource, source);
    }
}
