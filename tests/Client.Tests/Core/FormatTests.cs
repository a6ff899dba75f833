using System.Globalization;
using Skeln.Social;

namespace Client.Tests;

public class FormatTests
{
    [Fact]
    public void Number_formatting_doesnt_depend_on_the_system_culture()
    {
        var desktop = new CultureInfo("") { NumberFormat = { NumberDecimalSeparator = ",", NumberGroupSeparator = "." } };
        Stage.OnEngineThread(() => CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = desktop);
        Stage.Run(() =>
        {
            (string Written, string Expected)[] texts =
            [
                (UIStringUtils.ExchangeValue(1500), "1.5K"),
                (UIStringUtils.ExchangeValue(5.25), "5.3"),
                (UIStringUtils.ExchangeCostValue(12480), "12,480"),
                (Dizi.UIStringUtils.ExchangeValue(1260), "1.3K"),
                (ResourceUtils.GetResourceShowStr(1500), "1.5K"),
                (PublicFunc.FormatNumber(12345, 2), "12.35K"),
                (PublicFunc.FormatNumberThousands(12480), "12,480"),
                (UIHelper.GetDateTime(1_710_460_800_000), "2024/3/15"),
                (LocalizationMgr.Format("Open_servicedays_day", 1.5), "Opens in 1.5d"),
                (MiniJSON.Serialize(new[] { 1.5 }), "[1.5]"),
                (MixedValue.ToString(MixedValue.FromString("1.5,2,3,4", "vector3")!.GetValue<Vector3>()), "1.5,2,3"),
                (UIHelper.GetFormatTime(93_784_000), "1D:02:03:04"),
                (SCommon.Seconds2DHMS(93_784), "1d 2h 3m 4s"),
                ($"{ConvertUtils.GetFloatFromString("1.5")}", "1.5"),
                ($"{1.5}", "1.5"),
                (Task.Run(() => $"{1.5}").Result, "1.5"),
            ];
            Assert.Equal(texts.Select(text => text.Expected), texts.Select(text => text.Written));
        });
    }

    [Fact]
    public void Invalid_numbers_become_zero_or_are_skipped()
    {
        Assert.Equal([0, 0, 0, 0, -42], new[] { null, "", "4.5", "99999999999", " -42 " }.Select(ConvertUtils.GetIntFromString));
        Assert.Equal([1, 3], ConvertUtils.GetIntsFromString("1,x,,3"));
        Assert.Empty(ConvertUtils.GetIntsFromString(null));
    }

    [Theory]
    [InlineData("1500000", 1500000L)]
    [InlineData(" 1,500,000 ", 1500000L)]
    [InlineData("1.5M", 1500000L)]
    [InlineData("2k", 2000L)]
    [InlineData("900B", 900000000000)]
    [InlineData("", null)]
    [InlineData("M", null)]
    [InlineData("-5", null)]
    [InlineData("1.5", null)]
    [InlineData("99999999999999999999", null)]
    public void An_amount_is_read_as_players_type_it(string typed, long? amount) => Assert.Equal(amount, ShortAmount.Read(typed));

    [Theory]
    [InlineData(999, 1, 0, "999")]
    [InlineData(2000, 1, 0, "2K")]
    [InlineData(-1500, 1, 0, "-1.5K")]
    [InlineData(2345678, 2, 0, "2.35M")]
    [InlineData(5000, 1, 10000, "5000")]
    [InlineData(long.MinValue, 1, 0, "-9223372036.9B")]
    public void Large_amounts_are_abbreviated_with_a_unit(long count, int decimals, long fullUpTo, string text) =>
        Assert.Equal(text, ResourceUtils.GetResourceShowStr(count, decimals, fullUpTo));

    [Theory]
    [InlineData("en", 999, 2, "999")]
    [InlineData("en", 12345, 2, "12.35K")]
    [InlineData("en", 999999, 1, "1,000.0K")]
    [InlineData("en", 5_000_000_000_000_000, 1, "5000T")]
    [InlineData("cn", 9999, 1, "9,999")]
    [InlineData("cn", 234567, 1, "23.5万")]
    [InlineData("cn", 23456789, 1, "2345万")]
    [InlineData("ar", 12345, 1, "12345")]
    public void Large_numbers_use_the_units_of_the_language(string language, long number, int precision, string text) => Modules.Run(() =>
    {
        LocalizationMgr.CurrentLanguage = language;
        Assert.Equal(text, PublicFunc.FormatNumber(number, precision));
    });

    [Theory]
    [InlineData(0, "0:00:00||0h 0m 0s|0h 0m 0s|0h0m|0h 0m 0s|1s")]
    [InlineData(3725, "1:02:05|01h02m|1h 2m 5s|1h 2m 5s|1h2m|1h 2m 5s|1h")]
    [InlineData(86460, "0:01:00|01d01m|1d 0h 1m|1d 0h 1m 0s|1d0h1m|2d |1d")]
    public void Each_duration_format_has_its_own_units(int seconds, string forms) => Modules.Run(() => Assert.Equal(forms, string.Join('|',
        SCommon.Seconds2HMS(seconds), SCommon.FormatTimeString(seconds), SCommon.Seconds2DHM(seconds), SCommon.Seconds2DHMS(seconds),
        SCommon.Seconds2DHMFull(seconds), SCommon.SkinSeconds2DHMS(seconds), SCommon.Seconds2Text(seconds))));

    [Theory]
    [InlineData("FF0000", 1, 0, 0, 1)]
    [InlineData("#00FF0033", 0, 1, 0, .2f)]
    [InlineData("0", 1, 1, 1, 1)]
    public void A_colour_is_read_from_its_hex_code_and_an_invalid_one_is_white(string text, float r, float g, float b, float a) =>
        Assert.Equal(new Color(r, g, b, a), ColorUtils.ColorFromRGBAString(text));

    [Theory]
    [InlineData("a,,b", "a||b")]
    [InlineData("a,b,", "a|b")]
    [InlineData("\"x,y\",z", "x,y|z")]
    [InlineData("\"say \"\"hi\"\" now\",z", "say \"hi\" now|z")]
    [InlineData("\"open,z", "open|z")]
    public void A_csv_line_is_split_into_cells_with_quotes_resolved(string line, string cells) =>
        Assert.Equal(cells.Split('|'), CsvReader.ParseLine(line));

    [Fact]
    public void A_csv_file_skips_comments_and_ends_at_a_double_hash()
    {
        var table = new CsvReader();

        table.Parse(Skeln.Common.String2Stream("# note\nid,name\n*int,text\n\n1,Ann\n##\n2,Bob"));

        Assert.Equal(1, table.GetTitleIndex("name"));
        Assert.Equal([["1", "Ann"]], table.Data);
    }

    [Theory]
    [InlineData("", 3, "")]
    [InlineData("abc", 3, "abc")]
    [InlineData("a<c>bcde</c>f", 3, "a<c>bc</c>|<c>de</c>f")]
    [InlineData("<c>a</c>bcd", 3, "<c>a</c>bc|d")]
    [InlineData("ab cd ef", 4, "ab c|d ef")]
    public void A_split_log_line_closes_and_reopens_its_tags(string line, int room, string lines) =>
        Assert.Equal(lines, string.Join('|', Skeln.TaggedTextWrapper.Wrap(line, room, [.. line.Select(_ => 1f)])));

    [Theory]
    [InlineData("ab cd ef", 4, "ab |cd |ef")]
    [InlineData("ab <c>cd</c>e f", 5, "ab <c></c>|<c>cd</c>e f")]
    [InlineData("abcdef gh", 4, "abcd|ef |gh")]
    [InlineData("ab 月下茶馆", 4, "ab 月|下茶馆")]
    [InlineData("造成<c>1234</c>点", 4, "造成<c></c>|<c>1234</c>|点")]
    [InlineData("月下茶馆。", 4, "月下茶|馆。")]
    public void A_log_line_is_split_between_words_if_it_has_any(string line, int room, string lines) =>
        Assert.Equal(lines, string.Join('|', Skeln.TaggedTextWrapper.Wrap(line, room, [.. line.Select(_ => 1f)], wholeWords: true)));

    [Theory]
    [InlineData(350, 10, 5, 355)]
    [InlineData(350, 10, 30, 10)]
    [InlineData(2, -10, 5, 357)]
    public void An_angle_turns_the_shorter_way(float from, float to, float step, float result) =>
        Assert.Equal(result, Skeln.Common.DegreeTowards(from, to, step));

    [Theory]
    [InlineData(-1, 1, 0, 0, 0)]
    [InlineData(0, 5, 1, 2, 0)]
    [InlineData(5, -5, 2, 2, -2)]
    [InlineData(2, 2, 0, 0, 0)]
    public void The_intersections_of_a_segment_and_a_circle_are_found_in_order(float from, float to, int count, float firstX, float secondX)
    {
        int found = Skeln.Common.LineInterCircle(new(from, 9, 0), new(to, 9, 0), Vector3.Zero, 2, out var first, out var second);
        Assert.Equal(count, found);
        Assert.Equal(new Vector3(firstX, 0, 0), first);
        Assert.Equal(new Vector3(secondX, 0, 0), second);
    }

    [Fact]
    public void A_mixed_value_can_only_be_read_as_its_own_type() => Stage.Run(() =>
    {
        Assert.Null(MixedValue.FromString("1,2", "vector3"));
        Assert.Equal([1, 0, 3], MixedValue.FromString("1;x;3", "int_array")!.GetValue<int[]>()!);
        Assert.Empty(Stage.TakeErrors());

        Assert.Equal(0, MixedValue.New(5).GetValue<float>());
        Assert.Null(MixedValue.FromString("1", "matrix"));
        Assert.Equal(2, Stage.TakeErrors().Length);
    });

    [Fact]
    public void Stored_mixed_values_are_restored_except_types_without_a_list() => Stage.Run(() =>
    {
        var values = new StringMixedDictionary { ["turn"] = MixedValue.New(Quaternion.Identity), ["size"] = MixedValue.New(2.5f) };

        values.OnBeforeSerialize();
        values.OnAfterDeserialize();

        Assert.Equal([("size", 2.5f)], values.Select(entry => (entry.Key, entry.Value.GetValue<float>())));
    });

    [Fact]
    public void A_post_is_serialized_in_its_envelope_with_its_type_by_name() => Stage.Run(() =>
    {
        string json = PostContentHelper.CreatePostContent(PostContentHelper.CreateTextContent("hello"), "m");

        Assert.Equal(
            """{"contentTypeInString":"text","contentTypeInEnum":0,"meta":"m",""" +
            """ "textContent":{"content":"hello","contentTranslated":null},""".TrimStart() +
            """ "imageContent":null,"audioContent":null,"videoContent":null,"userDefinedContent":null}""".TrimStart(), json);
        Assert.Equal(
            PostContentType.VideoType, PostContentHelper.DeserializePostContent(json.Replace("\"text\"", "\"video\""))!.contentTypeInEnum);
        Assert.Equal(-1, (int)PostContentHelper.GetEnumOfPostType("Video"));
        Assert.All(["not json", "null", """{"meta":7}"""], text => Assert.Null(PostContentHelper.DeserializePostContent(text)));
        Assert.Equal(3, Stage.TakeErrors().Length);
    });
}
