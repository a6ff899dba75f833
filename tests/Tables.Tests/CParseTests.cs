namespace Tables.Tests;

public class CParseTests
{
    [Theory]
    [InlineData("", 0)]
    [InlineData(" 12 ", 12)]
    [InlineData("-2.99", -2)]
    [InlineData("1e3", 1000)]
    [InlineData("1,000", 1000)]
    [InlineData("abc", 0)]
    public void An_integer_cell_loses_its_fraction_and_is_0_if_it_holds_no_number(string cell, int expected) =>
        Assert.Equal(expected, CParse.ReadInteger(cell));

    [Fact]
    public void Lists_accept_anything_but_null_and_fractions_among_integers()
    {
        Assert.Equal([1, 4], CParse.ReadArrInt("""[1, "4"]"""));
        Assert.Equal([1, 0, 2.5f], CParse.ReadArrFloat("""[1, "x", 2.5]"""));
        Assert.Equal(["1.50", "True", "a"], CParse.ReadArrString("""[1.50, true, "a"]"""));
        Assert.Empty(CParse.ReadArrInt("[1,"));
        Assert.Null(CParse.ReadArr("[]"));
        Assert.Throws<FormatException>(() => CParse.ReadArrInt("[1.5]"));
        Assert.Throws<FormatException>(() => CParse.ReadArrString("[null]"));
    }

    [Fact]
    public void A_map_keeps_the_types_of_its_values()
    {
        Assert.Equal([5L, 2.5, true, null], CParse.ReadMap("""{"a":5,"b":2.5,"c":true,"d":null}""")!.Values);
        Assert.Null(CParse.ReadMap("[1]"));
    }

    [Fact]
    public void Records_fill_in_missing_members_and_ignore_unknown_ones()
    {
        var group = CParse.ReadMap<COpArgs_sissi>("""{"op":"and","other":1,"args":[1,{"op":"ge","typ":"building","id":"3","val":2.7}]}""");

        Assert.Equal([("", 0, 0), ("building", 3, 2)], group.Args.Select(each => (each.Typ, each.Id, each.Val)));
        Assert.Null(CParse.ReadMap<CValOpCatArg_isio>("""{"cat":1}""").Arg);
        Assert.Empty(CParse.ReadMap<CValOpCatArg_isio>("""{"arg":7}""").Arg!.Ids);
        Assert.Empty(CParse.ReadMap<CValTypOpArgs_ississ>("""{"args":[{}]}""").Args);
        Assert.True(CParse.ReadArr<CSettingAsset_oo>("""[{"setting":{"ishighlight":true}}]""")[0].Setting!.Ishighlight);
    }

    [Fact]
    public void Conditions_convert_into_each_other()
    {
        COpArgs_sissi group = new CTypOpLvlId_ssii { Op = "ge", Typ = "building", Id = 12, Lvl = 5 };
        COpArgs_sissi back = (COpArgs_siss)group;

        Assert.Equal(("and", "ge", 12, 5), (group.Op, group.Args[0].Op, group.Args[0].Id, group.Args[0].Val));
        Assert.Equal(("and", "building", 0, 5), (back.Op, back.Args[0].Typ, back.Args[0].Id, back.Args[0].Val));
    }
}
