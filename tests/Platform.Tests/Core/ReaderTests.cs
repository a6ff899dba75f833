using System.Text;
using Skeln;

namespace Platform.Tests;

public class ReaderTests
{
    [Theory]
    [InlineData("1", 1L)]
    [InlineData("1.0", 1.0)]
    [InlineData("-2.5e1", -25.0)]
    [InlineData("1e3", 0L)]
    [InlineData("99999999999999999999", 0L)]
    [InlineData("\"a\\u4e07\"", "a万")]
    [InlineData("", null)]
    [InlineData(" ", null)]
    [InlineData("not json", null)]
    [InlineData("{\"a\":", null)]
    [InlineData("[1] 2", null)]
    [InlineData("\"\\ud800\"", null)]
    public void Json_is_parsed_to_a_value_or_nothing(string text, object? expected) => Assert.Equal(expected, MiniJSON.Deserialize(text));

    [Fact]
    public void Json_is_written_as_it_was_read()
    {
        const string text = """{"z":[1,2.5,true,null],"a":{"q":"\"\\\n\t\u4e07\u007f/"}}""";
        Assert.Equal(text, MiniJSON.Serialize(MiniJSON.Deserialize(text)));
    }

    [Fact]
    public void Json_has_limits_of_length_and_depth()
    {
        Assert.Null(MiniJSON.Deserialize(new string('[', 50_000) + new string(']', 50_000)));
        Assert.Throws<OverflowException>(() => MiniJSON.Deserialize(new string(' ', 100_001)));
    }

    [Theory]
    [InlineData("x\tann", "hero_id: \"x\" parse error")]
    [InlineData("7\tann", "[7]: add error")]
    [InlineData("8\tann\t{}\t1\tmore", "more cells")]
    public void A_typed_table_keeps_the_rows_before_its_first_bad_line(string line, string complaint) => Stage.Run(() =>
    {
        string file = $"k_INT_hero_id\tk_XYZ_name\tk_MAP_extra\tk_FLT_share\n7\tbob\t{{\"a\":1}}\t1.5\n{line}\n9\tcy";

        var (key, row) = Assert.Single(XsvReader.Parse(new MemoryStream(Encoding.UTF8.GetBytes(file))));

        Assert.Equal(7, key);
        Assert.Equal("""{"name":"bob","extra":{"a":1},"share":1.5}""", MiniJSON.Serialize(row));
        Assert.Contains(complaint, Assert.Single(Stage.TakeErrors()));
    });
}
